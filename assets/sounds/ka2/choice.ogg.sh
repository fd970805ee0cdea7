#!/bin/sh
# A lamp switched on: a click, then its glass on F.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.22 pluck 1396.91 fade l 0 0.22 0.2 norm -12
