# Inside car 2 at the loop. parts/README.md tells how rooms are made.
# needs rooms/parts/kit.py
# needs rooms/parts/car_cabin.py
python3 -B "$2" car_cabin "$1"
