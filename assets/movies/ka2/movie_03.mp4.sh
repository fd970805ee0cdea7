#!/bin/sh
# Fog comes up the hill, and over both cars.
# needs pictures/parts/car-kit.svg
# needs pictures/parts/car-hill.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
kit=$2 hill=$3

draw() {  # FILE WHAT AREA WIDTH
  { echo "<svg xmlns='http://www.w3.org/2000/svg' viewBox='${3:-0 0 1920 1080}' width='${4:-1280}' height='720'>"
    cat "$kit" "$hill"; echo "$2</svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}
for layer in back other ours front; do draw $layer "<use href='#hill-$layer'/>" & done
draw fog '<radialGradient id="f"><stop offset="0" stop-color="#CFC4D6" stop-opacity=".95"/><stop offset="1" stop-color="#CFC4D6" stop-opacity="0"/></radialGradient>
  <ellipse cx="300" cy="760" rx="760" ry="330" fill="url(#f)"/><ellipse cx="1100" cy="600" rx="900" ry="380" fill="url(#f)"/><ellipse cx="1700" cy="820" rx="700" ry="320" fill="url(#f)"/><ellipse cx="900" cy="980" rx="1300" ry="300" fill="url(#f)"/>' '-480 0 2880 1080' 1920 &
wait

# Four strokes, as one rings in fog.
i=0; tracks=
for note in 1:587.33 2:587.33 3:587.33 4:587.33 5.5:293.66; do
  sox -R -n -r 48000 -c 1 "$work/$i.wav" synth 2.5 sine "${note#*:}" fade l 0.01 2.5 2.3 delay "${note%:*}"
  tracks="$tracks -v 0.4 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 48000 -c 1 "$work/hum.wav" synth 7 sine 73.5 tremolo 0.25 30 fade q 1 7 1 gain -26
sox -R -m $tracks "$work/notes.wav" norm -14
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/hum.wav" "$work/sound.wav" trim 0 7 fade q 0 7 0.5

ffmpeg -loglevel error -framerate 30 -loop 1 -i "$work/back.png" -loop 1 -i "$work/other.png" -loop 1 -i "$work/ours.png" \
  -loop 1 -i "$work/front.png" -loop 1 -i "$work/fog.png" -i "$work/sound.wav" -t 7 -filter_complex \
  "[4]split[f][g];[0][1]overlay[a];[a][2]overlay[b];[b][3]overlay[c];[c][f]overlay=x='-480+40*t':y='720*pow(1-min(t/5\,1)\,2)'[d];[d][g]overlay=x='-120-50*t':y='820*pow(1-min(t/6\,1)\,2)',fade=in:d=0.8:c=0x2E1D3F,fade=out:st=6.2:d=0.8:c=0x2E1D3F,format=yuv420p[v]" \
  -map '[v]' -map 5:a -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
  -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
