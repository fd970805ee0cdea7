#!/bin/sh
# A wooden clapper, on D.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.14 pluck 587.33 bandpass 900 0.8q fade l 0 0.14 0.13 norm -12
