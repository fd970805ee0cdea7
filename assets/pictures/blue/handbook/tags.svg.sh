# The names of people and of what can be touched, as the stories have them.
# needs pictures/parts/names.py
# needs stories/ka1/*.txt
out=$1 draw=$2
shift 2
python3 -B "$draw" "$out" "$@"
