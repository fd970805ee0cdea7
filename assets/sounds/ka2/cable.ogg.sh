#!/bin/sh
# The car at night: soft piano-like tones on D F G A C over the hum of the cable. 32 seconds, and round again.
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
out=$1
i=0; tracks=
for note in 0:146.83 0:349.23 3:440 4:130.81 4:392 7:349.23 8:174.61 8:440 11:523.25 12:196 12:392 14:293.66 \
    16:146.83 16:293.66 19:349.23 20:130.81 20:440 23:392 24:174.61 24:349.23 26:293.66 27:220; do
  sox -R -n -r 32000 -c 1 "$work/$i.wav" synth 4 sine "${note#*:}" tremolo 5 15 fade l 0.01 4 3.8 delay "${note%:*}"
  tracks="$tracks -v 0.4 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 32000 -c 1 "$work/hum.wav" synth 32 sine 73.5 tremolo 0.25 30 gain -32
sox -R -m $tracks "$work/notes.wav" norm -16
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/hum.wav" -t ogg "$out" norm -14
