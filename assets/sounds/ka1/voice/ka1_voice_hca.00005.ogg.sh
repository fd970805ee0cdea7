#!/bin/sh
# Sawa says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.73 -12 0.08
murmur 1 0 0 F3:0.14 G3:0.15 -:0.05 D3:0.24
SCORE
