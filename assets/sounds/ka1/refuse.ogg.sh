#!/bin/sh
# Two knocks on dull wood, on D.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.11 pluck 146.83 lowpass 700 fade l 0 0.11 0.1 repeat 1 norm -12
