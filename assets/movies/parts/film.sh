# Setup and functions for all short films. A film's recipe needs this file first, then the files with its drawings. It
# sources this file before anything else.
set -e
film=$1; shift 2
work=$(mktemp -d); trap 'rm -rf "$work"' EXIT
cat "$@" >"$work/drawings"

# Draw NAME SHAPES [AREA WIDTH HEIGHT]: draws one of the film's layers. The area is larger than 1920 x 1080, for screens
# with other proportions.
Draw() {
  { echo "<svg xmlns='http://www.w3.org/2000/svg' viewBox='${3:--210 -180 2340 1440}' width='${4:-1560}' height='${5:-960}'>"
    cat "$work/drawings"; echo "$2</svg>"; } | rsvg-convert --unlimited -o "$work/$1.png"
}

# Play TONE SHAPE SECOND:FREQUENCY...: makes the film's notes. TONE and SHAPE are effects for sox, and the frequency is
# added to TONE.
Play() {
  tone=$1 shape=$2 tracks=; shift 2
  for note; do
    sox -R -n -r 48000 -c 1 "$work/$note.wav" $tone "${note#*:}" $shape delay "${note%:*}"
    tracks="$tracks -v 0.4 $work/$note.wav"
  done
  sox -R -m $tracks "$work/notes.wav" norm -14
}

# Score: makes the notes from a score on standard input instead, with the instruments of kassynth
Score() { kassynth | sox -R -t s16 -r 44100 -c 2 - -r 48000 -c 1 "$work/notes.wav" norm -14; }

# Sound SECONDS GROUND: mixes the notes with a background noise, which the sox effects GROUND make
Sound() {
  sox -R -n -r 48000 -c 1 "$work/ground.wav" synth "$1" $2
  sox -R -m -v 1 "$work/notes.wav" -v 1 "$work/ground.wav" "$work/sound.wav" trim 0 "$1" fade q 0 "$1" 0.5
}

# Film SECONDS FILTER NAME...: writes the film. FILTER combines the layers of these names, [0] [1] ..., into [v].
Film() {
  seconds=$1 filter=$2; shift 2
  sound=$#
  for picture; do shift; set -- "$@" -loop 1 -i "$work/$picture.png"; done
  ffmpeg -loglevel error -framerate 30 "$@" -i "$work/sound.wav" -t "$seconds" -filter_complex "$filter" \
    -map '[v]' -map "$sound:a" -r 30 -c:v libx264 -preset veryfast -tune animation -crf 24 -c:a aac -b:a 96k \
    -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$film"
}
