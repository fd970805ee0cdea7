#!/bin/sh
# Anselm says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.66 -12 0.08
murmur 1 0 0 C3:0.14 D3:0.15 C3:0.22
SCORE
