#!/bin/sh
# A ticket punch.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.05 whitenoise bandpass 2600 1q fade l 0 0.05 0.045 repeat 1 norm -12
