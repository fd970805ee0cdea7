#!/bin/sh
# The river in the morning: plucked strings and a low wooden flute on D F G A C, over water and wind.
set -e
kassynth <<'SCORE' | sox -R -t raw -r 44100 -e signed -b 16 -c 2 - -t ogg -C 4 "$1"
piece 63 96 -10 0.35
river 0.07 0 0
wind 0.05 0.3 0

# instrument, volume, place from left to right, first beat, then notes and their beats
pluck 0.6 -0.25  0 D3 A3 D4 F4  D3 A3 F4 D4  F3 C4 F4 A4  G3 D4 G4:2
pluck 0.6 -0.25 16 D3 A3 D4 F4  C3 G3 C4 G4  G3 D4 G4 D4  D3 A3 D4:2
pluck 0.6 -0.25 32 F3 C4 F4 A4  F3 C4 A4 F4  C3 G3 C4 G4  D3 A3 D4:2
pluck 0.6 -0.25 48 F3 C4 F4 A4  C3 G3 C4 G4  G3 D4 G4 D4  A3 D4 G4:2
pluck 0.6 -0.25 64 D3 A3 D4 F4  D3 A3 F4 D4  F3 C4 F4 A4  G3 D4 G4:2
pluck 0.6 -0.25 80 D3 A3 D4 F4  C3 G3 C4 G4  A2 G3 A3 D4  D3 A3 D4:2

# a second player answers
pluck 0.36 0.4 14.5 D5:0.5 C5:0.5 A4:0.5
pluck 0.36 0.4 28 -:0.5 A4:0.5 C5:0.5 D5:1.5 C5:0.5 A4:0.5
pluck 0.36 0.4 46 G4:0.5 A4:0.5 C5
pluck 0.36 0.4 60 D5:1.5 C5:0.5 A4 G4
pluck 0.36 0.4 84 F5:0.5 D5:0.5 C5 A4 G4 F4:0.5 G4:0.5 A4:2 -:0.5 D5:2

flute 0.17 0.1  8 A4:2 C5 A4  G4:3 -  F4:1.5 G4:0.5 A4:2  D4:3.5
flute 0.17 0.1 32 C5:2 D5:2  F5:3 D5  C5:2 A4 G4  A4:3.5
flute 0.17 0.1 56 G4:1.5 A4:0.5 C5:2  A4:3.5 -:0.5  A4:2 C5 A4  G4:3 -  F4 G4 F4 D4  D4:4
SCORE
