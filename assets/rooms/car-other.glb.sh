# Inside car 1, the other one. parts/README.md tells how rooms are made.
# needs rooms/parts/kit.py
# needs rooms/parts/car_other.py
# needs rooms/parts/car_cabin.py
python3 -B "$2" car_other "$1"
