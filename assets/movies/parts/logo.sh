# MakeLogo FILE SOUND: makes a movie from the numbered drawings in $work and a sound file
MakeLogo() {
  ls "$work"/*.svg | xargs -P 8 -n 8 sh -c 'for svg; do rsvg-convert --unlimited "$svg" -o "${svg%svg}png"; done' -
  ffmpeg -loglevel error -framerate 30 -i "$work/%03d.png" -i "$2" -shortest -pix_fmt yuv420p \
    -c:v libx264 -preset veryfast -tune animation -crf 20 -c:a aac -b:a 96k \
    -fflags +bitexact -flags:v +bitexact -flags:a +bitexact -movflags +faststart -f mp4 "$1"
}
