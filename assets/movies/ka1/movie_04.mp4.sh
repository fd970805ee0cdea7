#!/bin/sh
# That summer: two people on the jetty, below a white cloth. One tells, and the other learns.
# needs movies/parts/film.sh
# needs pictures/parts/blue-river.svg
. "$2"

Draw world '<use href="#riv-world"/><use href="#riv-ninth-plain" transform="translate(1440 -256)"/>' &
Draw front '<use href="#riv-jetty"/><ellipse cx="1640" cy="1022" rx="150" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-sawa" transform="translate(1560 1022)"/><use href="#riv-nao" transform="translate(1720 1022)"/>' &
wait

# The theme's nine notes, then the first one again.
Play 'synth 2.2 pluck' 'lowpass 2200 fade l 0 2.2 2' 0.5:440 1.25:523.25 1.625:440 2:392 3:349.23 3.5:392 3.75:440 \
  4.5:293.66 5.5:349.23 6.5:440
Sound 8 'brownnoise highpass 180 lowpass 1400 fade q 1 8 1 gain -26'

# Zooms in on them, but not so far that a rod leaves the picture: tall screens repeat its top row of pixels.
Film 8 "[0][1]overlay,scale=3120:1920,zoompan=z='1+0.11*on/240':x='(iw-iw/zoom)*0.87':y='(ih-ih/zoom)*0.72':d=1:s=1560x960:fps=30,fade=in:d=1:c=0x0A1230,fade=out:st=7:d=1:c=0x0A1230,format=yuv420p[v]" \
  world front
