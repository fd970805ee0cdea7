#!/bin/sh
# Sawa says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.67 -12 0.08
murmur 1 0 0 A3:0.16 G3:0.14 F3:0.22
SCORE
