#!/bin/sh
# A knuckle taps the cabin’s brass rail: one of the four beats before a row begins.
set -e
kassynth <<'SCORE' |
piece 60 5 -6 0.08
pizzicato 0.6 0 0 D5
gong 0.1 0 0 D5
SCORE
  sox -R -t s16 -r 44100 -c 2 - -c 1 -t ogg "$1" trim 0 0.14 fade h 0 0.14 0.1 norm -14
