#!/bin/sh
# The bell for down, on D.
set -e
kassynth <<'SCORE' |
piece 60 5 -6 0.08
gong 0.6 0 0 D5
SCORE
  sox -R -t s16 -r 44100 -c 2 - -c 1 -t ogg "$1" trim 0 0.7 fade h 0 0.7 0.6 norm -12
