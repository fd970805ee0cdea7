#!/bin/sh
# Two cars on one rope pass each other. For four seconds somebody holds a lamp to the window.
# needs pictures/parts/car-kit.svg
# needs pictures/parts/car-hill.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
kit=$2 hill=$3

draw() {
  { echo '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 1080" width="1280" height="720">'
    cat "$kit" "$hill"; echo "<use href='#hill-$1'/></svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}
for layer in back other ours front; do draw $layer & done
wait

# The hum of the cable, and a few soft notes on D F A C.
i=0; tracks=
for note in 0.5:293.66 1.5:349.23 2.5:440 3.5:523.25 5:293.66 5:146.83; do
  sox -R -n -r 48000 -c 1 "$work/$i.wav" synth 2.5 sine "${note#*:}" tremolo 5 15 fade l 0.01 2.5 2.3 delay "${note%:*}"
  tracks="$tracks -v 0.4 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 48000 -c 1 "$work/hum.wav" synth 7 sine 73.5 tremolo 0.25 30 fade q 1 7 1 gain -26
sox -R -m $tracks "$work/notes.wav" norm -14
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/hum.wav" "$work/sound.wav" trim 0 7 fade q 0 7 0.5

# One climbs 1 for every 2 while the other goes down.
ffmpeg -loglevel error -framerate 30 -loop 1 -i "$work/back.png" -loop 1 -i "$work/other.png" -loop 1 -i "$work/ours.png" \
  -loop 1 -i "$work/front.png" -i "$work/sound.wav" -t 7 -filter_complex \
  "[0][1]overlay=x='-120*(t-3.5)':y='60*(t-3.5)'[a];[a][2]overlay=x='120*(t-3.5)':y='-60*(t-3.5)'[b];[b][3]overlay,fade=in:d=0.8:c=0x2E1D3F,fade=out:st=6.2:d=0.8:c=0x2E1D3F,format=yuv420p[v]" \
  -map '[v]' -map 4:a -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
  -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
