# The landing at dusk. parts/README.md tells how rooms are made.
# needs rooms/parts/kit.py
# needs rooms/parts/blue_landing.py
python3 -B "$2" blue_landing "$1"
