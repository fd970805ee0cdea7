#!/bin/sh
# A cloth comes up out of the vat, green. The air turns it blue.
# needs movies/parts/film.sh
# needs pictures/parts/blue-river.svg
. "$2"

green='<filter id="green"><feColorMatrix values="0.5 0.4 0 0 0  0.3 0.9 0.1 0 0.06  0 0.3 0.3 0 0  0 0 0 1 0"/></filter>'
Draw world '<use href="#riv-world"/>' &
Draw green "$green<g transform='translate(1180 -250)'><use href='#riv-dyed-pole'/><g filter='url(#green)'><use href='#riv-dyed-cloth'/></g></g>" &
Draw blue '<use href="#riv-ninth-dyed" transform="translate(1180 -250)"/>' &
Draw front '<use href="#riv-jetty"/><ellipse cx="1660" cy="1022" rx="90" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-nao" transform="translate(1626 1022)"/>' &
wait

# D F G A, and the water that runs out of the cloth.
Play 'synth 2.2 pluck' 'lowpass 2200 fade l 0 2.2 2' 1:293.66 1.75:349.23 2.5:392 3.25:440 4.5:293.66
Sound 7 'brownnoise highpass 600 lowpass 3000 fade q 0.2 7 4 gain -24'

Film 7 "[2]format=rgba,fade=in:st=2.4:d=2.6:alpha=1[b];[0][1]overlay=y='760*pow(1-min(t/2.4\,1)\,2)'[a];[a][b]overlay[c];[c][3]overlay,fade=in:d=0.8:c=0x0A1230,fade=out:st=6.2:d=0.8:c=0x0A1230,format=yuv420p[v]" \
  world green blue front
