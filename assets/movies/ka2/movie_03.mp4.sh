#!/bin/sh
# Fog comes up the hill, and over both cars.
# needs movies/parts/film.sh
# needs pictures/parts/car-kit.svg
# needs pictures/parts/car-hill.svg
. "$2"

for layer in back other ours front; do Draw $layer "<use href='#hill-$layer'/>" & done
Draw fog '<radialGradient id="f"><stop offset="0" stop-color="#CFC4D6" stop-opacity=".95"/><stop offset="1" stop-color="#CFC4D6" stop-opacity="0"/></radialGradient>
  <ellipse cx="300" cy="760" rx="760" ry="330" fill="url(#f)"/><ellipse cx="1100" cy="600" rx="900" ry="380" fill="url(#f)"/><ellipse cx="1700" cy="820" rx="700" ry="320" fill="url(#f)"/><ellipse cx="900" cy="980" rx="1300" ry="300" fill="url(#f)"/><ellipse cx="900" cy="1260" rx="1900" ry="420" fill="url(#f)"/>' '-480 0 2880 1440' 1920 960 &
# Tall screens repeat the bottom row of pixels, so the fog there is even.
Draw foot '<linearGradient id="g" x2="0" y2="1"><stop offset="0" stop-color="#C6BACD" stop-opacity="0"/><stop offset="1" stop-color="#C6BACD"/></linearGradient><rect x="-210" y="1000" width="2340" height="236" fill="url(#g)"/><rect x="-210" y="1235" width="2340" height="25" fill="#C6BACD"/>' &
wait

# Four strokes, as a fog signal.
Score <<'SCORE'
piece 60 14 -6 0.4
hum 0.06 0 0
gong 0.5 0 1 D5 D5 D5 D5:1.5 D4
SCORE
Sound 7 'pinknoise lowpass 400 fade q 1 7 1 gain -36'

Film 7 "[4]split[f][g];[0][1]overlay[a];[a][2]overlay[b];[b][3]overlay[c];[c][f]overlay=x='-340+40*t':y='120+840*pow(1-min(t/5\,1)\,2)'[d];[d][g]overlay=x='20-50*t':y='120+940*pow(1-min(t/6\,1)\,2)'[e];[5]format=rgba,fade=in:d=0.4:alpha=1[h];[e][h]overlay,fade=in:d=0.8:c=0x2E1D3F,fade=out:st=6.2:d=0.8:c=0x2E1D3F,format=yuv420p[v]" \
  back other ours front fog foot
