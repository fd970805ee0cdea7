#!/bin/sh
# Suzu says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.52 -17 0.08
murmur 1 0 0 D5:0.08 D5:0.08 C5:0.08 A4:0.13
SCORE
