#!/bin/sh
# A needle sews the word "kas" into the cloth of the start screen, which stays when the word has faded.
# needs movies/parts/logo.awk
# needs movies/parts/logo.sh
# needs pictures/parts/blue-kit.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
. "$3"

cat >"$work/draw.awk" <<'END'
{ kit = kit $0 "\n" }
END {
  Trace()
  for (frame = 0; frame < 105; frame++) {
    way = distance[points-1] * Ease(frame / 75)
    for (end = 1; end < points - 1 && distance[end] < way; end++);
    angle = atan2(pointY[end] - pointY[end-1], pointX[end] - pointX[end-1]) * 57.3
    file = sprintf("%s/%03d.svg", work, frame)
    print "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1920 1080' width='1280' height='720'>" kit > file
    print Sides() "<use href='#b-page'/><g mask='url(#inside)' opacity='" 1 - Ease((frame - 90) / 14) "'>" > file
    print "<polyline points='" Line(0, end) "' fill='none' stroke='#F6EEDD' stroke-width='18' stroke-linecap='round' stroke-linejoin='round' stroke-dasharray='30 30'/>" > file
    print "<polyline points='" Line(end > 9 ? end - 9 : 0, end) "' fill='none' stroke='#E0764F' stroke-width='7'/>" > file
    print "<g transform='translate(" pointX[end] " " pointY[end] ") rotate(" angle ")'><path d='M-150,0 C-150,-14 -126,-14 -108,-11 L0,0 L-108,11 C-126,14 -150,14 -150,0 Z' fill='#F6EEDD' stroke='#141F45' stroke-width='4'/><path d='M-134,0 h20' stroke='#141F45' stroke-width='5' stroke-linecap='round'/></g></g></svg>" > file
    close(file)
  }
}
END
awk -v work="$work" -f "$2" -f "$work/draw.awk" "$4"

kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - "$work/sound.wav" trim 0 3.5 fade l 0 3.5 0.6
piece 120 16 -14 0.4
river 0.05 0 0
pluck 0.5 -0.2 0.6 D4 F4 G4 A4:0.5 C5:0.5 D5:3
pluck 0.4 0.2 4.6 D3+A3:3
SCORE
MakeLogo "$1" "$work/sound.wav"
