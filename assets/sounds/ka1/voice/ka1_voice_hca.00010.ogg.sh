#!/bin/sh
# Fumi says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.62 -15 0.08
murmur 1 0 0 G4:0.13 F4:0.12 D4:0.22
SCORE
