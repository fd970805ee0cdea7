#!/bin/sh
# Corin says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.67 -14 0.08
murmur 1 0 0 F3:0.14 G3:0.13 -:0.05 F3:0.2
SCORE
