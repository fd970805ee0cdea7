#!/bin/sh
# A cloth comes up out of the vat, green. The air turns it blue.
# needs movies/parts/film.sh
# needs pictures/parts/blue-river.svg
. "$2"

# Tall screens also show the bar that the cloth hangs from, and the water that it comes out of.
hanging='translate(1190 -130) scale(.9)'
bar='<path d="M-64,-22 H480 v16 H-64 z" fill="#5C4F57"/><path d="M-64,-22 H480 v5 H-64 z" fill="#F3D3A0"/>'
green='<filter id="green"><feColorMatrix values="0.5 0.4 0 0 0  0.3 0.9 0.1 0 0.06  0 0.3 0.3 0 0  0 0 0 1 0"/></filter>'
Draw world '<use href="#riv-world"/>' &
Draw green "$green<g transform='$hanging'><use href='#riv-dyed-pole'/>$bar<g filter='url(#green)'><use href='#riv-dyed-cloth'/></g></g>" &
Draw blue "<g transform='$hanging'><use href='#riv-dyed-pole'/>$bar<use href='#riv-dyed-cloth'/></g>" &
Draw water '<linearGradient id="deep" gradientUnits="userSpaceOnUse" x1="0" y1="950" x2="0" y2="1010"><stop/><stop offset="1" stop-color="#FFF"/></linearGradient>
  <mask id="sea" maskUnits="userSpaceOnUse" x="-210" y="-180" width="2340" height="1440"><rect x="-210" y="-180" width="2340" height="1440" fill="url(#deep)"/></mask><g mask="url(#sea)"><use href="#riv-world"/></g>' &
Draw front '<use href="#riv-jetty"/><ellipse cx="1660" cy="1022" rx="90" ry="8" fill="#4B4350" opacity=".6"/><use href="#riv-nao" transform="translate(1626 1022)"/>' &
wait

# D F G A, and the water that runs out of the cloth.
Play 'synth 2.2 pluck' 'lowpass 2200 fade l 0 2.2 2' 1:293.66 1.75:349.23 2.5:392 3.25:440 4.5:293.66
Sound 7 'brownnoise highpass 600 lowpass 3000 fade q 0.2 7 4 gain -24'

Film 7 "[2]format=rgba,fade=in:st=2.4:d=2.6:alpha=1[b];[0][1]overlay=y='760*pow(1-min(t/2.4\,1)\,2)'[a];[a][b]overlay[c];[c][3]overlay[d];[d][4]overlay,fade=in:d=0.8:c=0x0A1230,fade=out:st=6.2:d=0.8:c=0x0A1230,format=yuv420p[v]" \
  world green blue water front
