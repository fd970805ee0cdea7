#!/bin/sh
# The rope taking the strain, from D up to F.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.24 sawtooth 73.42:87.31 lowpass 500 tremolo 30 50 fade q 0.05 0.24 0.12 norm -14
