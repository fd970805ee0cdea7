#!/bin/sh
# A fingernail on enamel, on A.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.05 pluck 1760 gain -6 highpass 900 fade l 0 0.05 0.045 norm -18
