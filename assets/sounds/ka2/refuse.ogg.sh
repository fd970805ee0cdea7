#!/bin/sh
# A locked door's handle, on D.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.1 pluck 146.83 lowpass 900 fade l 0 0.1 0.09 repeat 1 norm -12
