#!/bin/sh
# Toku says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.58 -12 0.08
murmur 1 0 0 C3:0.13 D3:0.12 F3:0.18
SCORE
