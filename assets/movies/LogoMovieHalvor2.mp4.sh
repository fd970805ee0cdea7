#!/bin/sh
# Two lamps on one line pass each other where it splits in two, and light up the word "kas" there.
# needs movies/parts/logo.awk
# needs movies/parts/logo.sh
# needs pictures/parts/car-kit.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
. "$3"

cat >"$work/draw.awk" <<'END'
{ kit = kit $0 "\n" }
function Rail(x, side,   far) { far = x > 960 ? x - 960 : 960 - x; return 560 - (x - 960) / 8 + side * 330 * Ease(1.35 - far / 720) }
function Loop(side,   x, line) { for (x = -40; x <= 1960; x += 20) line = line " " x "," Rail(x, side); return line }
function Lamp(x, side) {
  return "<use href='#c-lit' opacity='" Ease((x < 960 ? x : 1920 - x) / 260) "' transform='translate(" x " " Rail(x, side) ") scale(2.2)'/>"
}
END {
  Trace()
  for (frame = 0; frame < 105; frame++) {
    x = -140 + 2200 * (frame / 96)
    far = (x - 960) / 620
    lit = x < 960 ? exp(-far * far * 4) : 1
    file = sprintf("%s/%03d.svg", work, frame)
    print "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1920 1080' width='1280' height='720'>" kit > file
    print Sides() "<use href='#c-page'/><g mask='url(#inside)' opacity='" Ease(frame / 12) * (1 - Ease((frame - 90) / 14)) "' fill='none' stroke-linecap='round' stroke-linejoin='round'>" > file
    print "<g stroke='#F8F0DA' stroke-width='6'><polyline points='" Loop(-1) "'/><polyline points='" Loop(1) "'/></g>" > file
    print "<g stroke-width='26' transform='translate(960 555) scale(.85) translate(-955 -525)'><polyline points='" Line(first, last) "' stroke='#85547F'/><polyline points='" Line(first, last) "' stroke='#FFC65A' opacity='" lit "'/></g></g>" > file
    print Lamp(x, 1) Lamp(1920 - x, -1) "</svg>" > file
    close(file)
  }
}
END
awk -v work="$work" -v first=80 -v last=681 -f "$2" -f "$work/draw.awk" "$4"

kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - "$work/sound.wav" trim 0 3.5 fade l 0 3.5 0.6
piece 120 16 -14 0.4
hum 0.05 0 0
piano 0.5 -0.2 0.4 D3+A3:2 F4 C4+A4:3
vibraphone 0.3 0.3 3.2 D5 A5:3
SCORE
MakeLogo "$1" "$work/sound.wav"
