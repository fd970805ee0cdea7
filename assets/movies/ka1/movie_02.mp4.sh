#!/bin/sh
# The ninth cloth comes down over the river, in the mist of the morning.
# needs pictures/parts/blue-river.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
river=$2

draw() {  # FILE WHAT
  { echo '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 1080" width="1280" height="720">'
    cat "$river"; echo "$2</svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}
draw world '<use href="#riv-world"/>' &
draw cloth '<use href="#riv-ninth" transform="translate(1440 -250)"/>' &
draw front '<use href="#riv-jetty"/><ellipse cx="1660" cy="1022" rx="90" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-nao" transform="translate(1626 1022)"/>' &
wait

# A G F D, plucked, over the water.
i=0; tracks=
for note in 0.5:440 1.25:392 2:349.23 2.75:293.66 4:146.83; do
  sox -R -n -r 48000 -c 1 "$work/$i.wav" synth 2.2 pluck "${note#*:}" lowpass 2200 fade l 0 2.2 2 delay "${note%:*}"
  tracks="$tracks -v 0.6 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 48000 -c 1 "$work/water.wav" synth 6 brownnoise highpass 180 lowpass 1400 fade q 1 6 1 gain -26
sox -R -m $tracks "$work/notes.wav" norm -14
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/water.wav" "$work/sound.wav" trim 0 6 fade q 0 6 0.5

ffmpeg -loglevel error -framerate 30 -loop 1 -i "$work/world.png" -loop 1 -i "$work/cloth.png" -loop 1 -i "$work/front.png" \
  -i "$work/sound.wav" -t 6 -filter_complex \
  "[0][1]overlay=y='-720*pow(1-min(t/3.5\,1)\,3)'[a];[a][2]overlay,fade=in:d=1.4:c=0x0A1230,fade=out:st=5.2:d=0.8:c=0x0A1230,format=yuv420p[v]" \
  -map '[v]' -map 3:a -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
  -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
