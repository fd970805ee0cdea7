#!/bin/sh
# Two cars on one rope pass each other. For four seconds somebody holds a lamp to the window.
# needs movies/parts/film.sh
# needs pictures/parts/car-kit.svg
# needs pictures/parts/car-hill.svg
. "$2"

for layer in back other ours front; do Draw $layer "<use href='#hill-$layer'/>" & done
wait

# The hum of the cable, and a few soft notes on D F A C.
Score <<'SCORE'
piece 60 14 -6 0.3
hum 0.06 0 0
vibraphone 0.5 0 0.5 D4 F4 A4 C5:1.5 D4
piano 0.6 0 5 D3
SCORE
Sound 7 'pinknoise lowpass 400 fade q 1 7 1 gain -36'

# One car climbs 1 pixel for every 2 sideways, and the other descends.
Film 7 "[0][1]overlay=x='-64*t':y='32*t'[a];[a][2]overlay=x='64*t-141':y='70.5-32*t'[b];[b][3]overlay,fade=in:d=0.8:c=0x2E1D3F,fade=out:st=6.2:d=0.8:c=0x2E1D3F,format=yuv420p[v]" \
  back other ours front
