#!/bin/sh
# A drop into the vat, from A up to D.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.2 sine 440:1174.66 lowpass 2400 fade l 0.004 0.2 0.18 norm -12
