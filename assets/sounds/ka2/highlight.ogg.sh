#!/bin/sh
# A fingernail on enamel, on A.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.08 pluck 1760 gain -6 highpass 900 fade l 0 0.08 0.07 norm -12
