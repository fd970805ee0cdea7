#!/bin/sh
# Fumi says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.67 -15 0.08
murmur 1 0 0 F4:0.14 -:0.05 F4:0.13 D4:0.2
SCORE
