# The person from head to foot, for 3D rooms. See pictures/parts/figure.py.
# needs pictures/parts/figure.py
# needs pictures/parts/blue-people.svg
out=$1 draw=$2; shift 2
python3 -B "$draw" nao "$out" "$@"
