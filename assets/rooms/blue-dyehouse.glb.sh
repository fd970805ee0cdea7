# The dye house. parts/README.md tells how rooms are made.
# needs rooms/parts/kit.py
# needs rooms/parts/blue_dyehouse.py
python3 -B "$2" blue_dyehouse "$1"
