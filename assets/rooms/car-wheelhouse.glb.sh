# The wheel house. parts/README.md tells how rooms are made.
# needs rooms/parts/kit.py
# needs rooms/parts/car_wheelhouse.py
python3 -B "$2" car_wheelhouse "$1"
