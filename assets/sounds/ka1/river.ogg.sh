#!/bin/sh
# The river in the morning: plucked strings on D F G A C over water and wind. 32 seconds, and round again.
set -e
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
out=$1
i=0; tracks=
for note in 0:146.83 1:220 2:293.66 3:349.23 4:440 6:392 8:130.81 9:196 10:261.63 11:349.23 12:392 14:293.66 \
    16:174.61 17:220 18:349.23 19:440 20:523.25 22:440 24:146.83 25:196 26:293.66 27:220; do
  sox -R -n -r 32000 -c 1 "$work/$i.wav" synth 4 pluck "${note#*:}" lowpass 2200 fade l 0 4 3.6 delay "${note%:*}"
  tracks="$tracks -v 0.5 $work/$i.wav"; i=$((i+1))
done
sox -R -n -r 32000 -c 1 "$work/water.wav" synth 32 brownnoise highpass 180 lowpass 1400 tremolo 0.125 40 gain -30
sox -R -m $tracks "$work/notes.wav" norm -16
sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/water.wav" -t ogg "$out" norm -14
