#!/bin/sh
# The person who sewed the cloth hums nine notes, one for each pole at the jetty.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -c 1 -t ogg "$1"
piece 120 11 -14 0.2
voice 1 0 0 A3 C4 A3 G3 F3 G3 A3 D3 F3:2
SCORE
