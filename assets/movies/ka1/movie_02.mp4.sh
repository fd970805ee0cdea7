#!/bin/sh
# The ninth cloth comes down over the river, in the mist of the morning.
# needs movies/parts/film.sh
# needs pictures/parts/blue-river.svg
. "$2"

Draw world '<use href="#riv-world"/><g mask="url(#riv-sunk)"><use href="#riv-dyed-pole" transform="translate(1440 2210) scale(1 -1)"/></g><use href="#riv-dyed-pole" transform="translate(1440 -250)"/>' &
Draw cloth '<use href="#riv-ninth-cloth" transform="translate(1440 -250)"/>' &
Draw front '<use href="#riv-jetty"/><ellipse cx="1660" cy="1022" rx="90" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-nao" transform="translate(1626 1022)"/>' &
wait

# A G F D, plucked, over the water.
Play 'synth 2.2 pluck' 'lowpass 2200 fade l 0 2.2 2' 0.5:440 1.25:392 2:349.23 2.75:293.66 4:146.83
Sound 6 'brownnoise highpass 180 lowpass 1400 fade q 1 6 1 gain -26'

Film 6 "[0][1]overlay=y='-720*pow(1-min(t/3.5\,1)\,3)'[a];[a][2]overlay,fade=in:d=1.4:c=0x0A1230,fade=out:st=5.2:d=0.8:c=0x0A1230,format=yuv420p[v]" \
  world cloth front
