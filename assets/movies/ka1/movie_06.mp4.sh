#!/bin/sh
# A cloth comes up out of the vat, green. The air turns it blue.
# needs pictures/parts/blue-river.svg
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
river=$2

draw() {  # FILE WHAT
  { echo '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1920 1080" width="1280" height="720">'
    cat "$river"; echo "$2</svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}
green='<filter id="green"><feColorMatrix values="0.5 0.4 0 0 0  0.3 0.9 0.1 0 0.06  0 0.3 0.3 0 0  0 0 0 1 0"/></filter>'
draw world '<use href="#riv-world"/>' &
draw green "$green<g filter='url(#green)'><use href='#riv-ninth-dyed' transform='translate(1180 -250)'/></g>" &
draw blue '<use href="#riv-ninth-dyed" transform="translate(1180 -250)"/>' &
draw front '<use href="#riv-jetty"/><ellipse cx="1660" cy="1022" rx="90" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-nao" transform="translate(1626 1022)"/>' &
wait

# D F G A, and the water that runs out of the cloth.
i=0; tracks=
for note in 1:293.66 1.75:349.23 2.5:392 3.25:440 4.5:293.66; do
  sox -R -n -r 48000 -c 1 "$work/$i.wav" synth 2.2 pluck "${note#*:}" lowpass 2200 fade l 0 2.2 2 delay "${note%:*}"
  tracks="$tracks -v 0.6 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 48000 -c 1 "$work/water.wav" synth 7 brownnoise highpass 600 lowpass 3000 fade q 0.2 7 4 gain -24
sox -R -m $tracks "$work/notes.wav" norm -14
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/water.wav" "$work/sound.wav" trim 0 7 fade q 0 7 0.5

ffmpeg -loglevel error -framerate 30 -loop 1 -i "$work/world.png" -loop 1 -i "$work/green.png" -loop 1 -i "$work/blue.png" \
  -loop 1 -i "$work/front.png" -i "$work/sound.wav" -t 7 -filter_complex \
  "[2]format=rgba,fade=in:st=2.4:d=2.6:alpha=1[b];[0][1]overlay=y='760*pow(1-min(t/2.4\,1)\,2)'[a];[a][b]overlay[c];[c][3]overlay,fade=in:d=0.8:c=0x0A1230,fade=out:st=6.2:d=0.8:c=0x0A1230,format=yuv420p[v]" \
  -map '[v]' -map 4:a -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
  -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
