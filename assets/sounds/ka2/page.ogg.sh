#!/bin/sh
# A timetable's page.
sox -R -n -r 48000 -c 1 -t ogg "$1" synth 0.45 pinknoise tremolo 9 60 bandpass 2600 1q fade q 0.15 0.45 0.25 norm -16
