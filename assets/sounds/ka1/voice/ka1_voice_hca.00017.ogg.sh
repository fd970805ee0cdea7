#!/bin/sh
# Suzu says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.45 -17 0.08
murmur 1 0 0 C5:0.08 D5:0.08 F5:0.14
SCORE
