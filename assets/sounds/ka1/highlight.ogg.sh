#!/bin/sh
# Thread pulled through cloth.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.12 pinknoise bandpass 3500 1.2q fade q 0.04 0.12 0.07 norm -18
