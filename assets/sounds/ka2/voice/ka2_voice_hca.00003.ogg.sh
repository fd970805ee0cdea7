#!/bin/sh
# Marit says something.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 60 0.63 -14 0.08
murmur 1 0 0 C4:0.1 D4:0.11 F4:0.1 D4:0.17
SCORE
