#!/bin/bash
# What every screen costs the frame thread: the frame that opens it, the dearest of the next three seconds (in
# which the server's answer is shown), and the middle one, in milliseconds. A player who has everything opens each
# from the home screen, in a game of its own. Everything is drawn: a game that draws nothing never hands its
# pictures to the card, and pays for new memory with each.
#
#   bench/play/screens.sh [CLASS…]        after ./play has built the game once
cd "$(dirname "$0")/../.." || exit 1
export data
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
echo 'wait 3' >"$data/wait.play"

cost() {
    build/bin/game --headless --fast --seed 1 --now "2026-01-10 12:00" --player veteran --open "$1" \
        --script "$data/wait.play" --shots "$data/$1" --stats "$data/$1.json" >"$data/$1.log" 2>&1
    local times opening steady dearest
    times=$(grep "\"$1\": {" "$data/$1.json" | sed 's/.*{//; s/"[^"]*"://g; s/[,}]/ /g')
    read -r opening steady dearest <<<"$times"
    printf '%-40s %8s %8s %8s\n' "$1" "${opening:--}" "${dearest:--}" "${steady:--}"
}
export -f cost

[ $# -gt 0 ] || set -- $(git grep -hoE 'RegisteredScreen<[^;]*;' src | grep -oE '"\w+"' | tr -d '"' | sort -u)
printf '%-40s %8s %8s %8s\n' screen opening dearest steady
printf '%s\n' "$@" | xargs -P 4 -I{} bash -c 'cost {}'
