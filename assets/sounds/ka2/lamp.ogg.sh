#!/bin/sh
# The lamp in the other car: D and A, high up.
set -e
kassynth <<'SCORE' |
piece 60 5 -6 0.08
vibraphone 0.5 0 0 D6:0.12 A5
SCORE
  sox -R -t s16 -r 44100 -c 2 - -c 1 -t ogg "$1" trim 0 0.7 fade h 0 0.7 0.5 norm -17
