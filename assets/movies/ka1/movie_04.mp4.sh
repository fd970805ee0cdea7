#!/bin/sh
# That summer: two people on the jetty, below a white cloth. One tells, and the other learns.
# needs pictures/parts/blue-river.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
river=$2

draw() {  # FILE WHAT
  { echo '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 1080" width="1280" height="720">'
    cat "$river"; echo "$2</svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}
draw world '<use href="#riv-world"/><use href="#riv-ninth-plain" transform="translate(1440 -256)"/>' &
draw front '<use href="#riv-jetty"/><ellipse cx="1640" cy="1022" rx="150" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-sawa" transform="translate(1560 1022)"/><use href="#riv-nao" transform="translate(1720 1022)"/>' &
wait

# Nine notes, and again from the first.
i=0; tracks=
for note in 0.5:293.66 1:349.23 1.5:392 2:440 2.5:523.25 3:440 3.5:392 4:349.23 4.5:293.66 5.5:293.66 6:349.23; do
  sox -R -n -r 48000 -c 1 "$work/$i.wav" synth 2.2 pluck "${note#*:}" lowpass 2200 fade l 0 2.2 2 delay "${note%:*}"
  tracks="$tracks -v 0.5 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 48000 -c 1 "$work/water.wav" synth 8 brownnoise highpass 180 lowpass 1400 fade q 1 8 1 gain -26
sox -R -m $tracks "$work/notes.wav" norm -14
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/water.wav" "$work/sound.wav" trim 0 8 fade q 0 8 0.7

# The eye comes nearer to them.
ffmpeg -loglevel error -framerate 30 -loop 1 -i "$work/world.png" -loop 1 -i "$work/front.png" -i "$work/sound.wav" -t 8 \
  -filter_complex "[0][1]overlay,scale=2560:1440,zoompan=z='1+0.4*on/240':x='(iw-iw/zoom)*0.95':y='(ih-ih/zoom)*0.8':d=1:s=1280x720:fps=30,fade=in:d=1:c=0x0A1230,fade=out:st=7:d=1:c=0x0A1230,format=yuv420p[v]" \
  -map '[v]' -map 2:a -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
  -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
