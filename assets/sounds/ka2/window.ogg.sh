#!/bin/sh
# The rope taking the strain, from D up to F.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.24 sawtooth 293.66:349.23 gain -9 lowpass 1100 tremolo 30 50 fade q 0.05 0.24 0.12 norm -16
