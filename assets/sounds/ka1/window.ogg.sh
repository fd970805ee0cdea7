#!/bin/sh
# Cloth shaken out.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.24 brownnoise tremolo 24 70 highpass 300 fade q 0.03 0.24 0.16 norm -14
