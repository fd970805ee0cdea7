#!/bin/sh
# A page turned.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.5 pinknoise tremolo 7 60 bandpass 2200 1q fade q 0.2 0.5 0.25 norm -16
