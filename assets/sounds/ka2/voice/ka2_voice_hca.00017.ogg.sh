#!/bin/sh
# Lund says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.59 -13 0.08
murmur 1 0 0 D3:0.12 F3:0.12 C3:0.2
SCORE
