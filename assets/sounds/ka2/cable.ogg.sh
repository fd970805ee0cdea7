#!/bin/sh
# The car at dusk: felt piano and vibraphone on D F G A C, over the hum of the cable.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -t ogg -C 4 "$1"
piece 80 120 -10 0.4
hum 0.07 0 0
wind 0.03 -0.3 0

# instrument, volume, place from left to right, first beat, then notes and their beats
piano 0.5 -0.15  0 D3 A3+D4:2  D3 A3+F4:2  F3 C4+A4:2  F3 C4+F4:2  C3 G3+D4:2  C3 G3+C4:2  D3 A3+F4:2  A3 D4:2
piano 0.5 -0.15 24 D3 A3+D4:2  D3 A3+F4:2  F3 C4+A4:2  F3 C4+F4:2  G3 C4+D4:2  G3 D4+F4:2  A2 G3+C4:2  D3 A3:2
piano 0.5 -0.15 48 F3 C4+A4:2  F3 C4+G4:2  C3 G3+C4:2  C3 G3+D4:2  D3 A3+F4:2  D3 A3+C4:2  G3 D4+F4:2  G3 C4:2
piano 0.5 -0.15 72 D3 A3+D4:2  D3 A3+F4:2  F3 C4+A4:2  F3 C4+F4:2  C3 G3+D4:2  C3 G3+C4:2  A2 G3+C4:2  D3 A3:2
piano 0.5 -0.15 96 D3 A3+D4:2  C3 G3+D4:2  A2 G3+C4:2  F3 C4+F4:2  G3 D4+F4:2  A2 G3+D4:2  D3 A3+D4:2  D3:3

vibraphone 0.3 0.3 12 A4:2 C5  D5:3  C5 A4 G4  A4:3
vibraphone 0.3 0.3 30 F5:2 D5  C5:2 A4  G4:3  C5 D5 C5  A4:3  D4:3
vibraphone 0.3 0.3 48 C5:2 D5  F5:3  G5:2 F5  D5:3  C5 D5 F5  C5:3  A4:2 G4  A4:3
vibraphone 0.3 0.3 78 A4:2 C5  D5:3  C5 A4 G4  F4:3  G4:2 A4  D4:3
# the lamp in the other car
vibraphone 0.14 -0.5 99 D6:3 C6:3 A5:3 -:3 D6:3
SCORE
