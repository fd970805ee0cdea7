# The names of people and things in the stories, as pictures. See pictures/parts/names.py.
# needs pictures/parts/names.py
# needs stories/ka2/*.txt
out=$1 draw=$2
shift 2
python3 -B "$draw" "$out" "$@"
