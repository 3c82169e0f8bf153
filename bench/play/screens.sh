#!/bin/bash
# What every screen costs the frame thread: the frame that opens it, the dearest of the next three seconds (in
# which the server's answer is shown), and the middle one, in milliseconds. First with a graphics card that does
# nothing, then with Mesa, which draws on the processor. A player who has everything opens each screen from the
# home screen, in a game of its own.
#
#   bench/play/screens.sh [CLASS…]        after ./play has built the game once
cd "$(dirname "$0")/../.." || exit 1
export data
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
echo 'wait 3' >"$data/wait.play"
cc -shared -fPIC -x c -o "$data/card.so" - <<'END' || exit 1
#define IDLE(name) void name(void) {}
IDLE(glTexImage2D) IDLE(glTexSubImage2D) IDLE(glBufferData) IDLE(glClear) IDLE(glDrawElements) IDLE(glDrawArrays)
IDLE(glReadPixels) IDLE(glCompileShader) IDLE(glLinkProgram)
unsigned glCheckFramebufferStatus(void) { return 0x8CD5; } // complete
END

# cost CLASS CARD: three figures
cost() {
    LD_PRELOAD=$2 build/bin/game --headless --fast --seed 1 --now "2026-01-10 12:00" --player veteran --open "$1" \
        --script "$data/wait.play" --shots "$data/$1" --stats "$data/$1.json" >"$data/$1.log" 2>&1
    local times opening steady dearest
    times=$(grep "\"$1\": {" "$data/$1.json" | sed 's/.*{//; s/"[^"]*"://g; s/[,}]/ /g')
    read -r opening steady dearest <<<"$times"
    printf '%8s %8s %8s' "${opening:--}" "${dearest:--}" "${steady:--}"
}
row() { printf '%-40s %s   %s\n' "$1" "$(cost "$1" "$data/card.so")" "$(cost "$1" "")"; }
export -f cost row

[ $# -gt 0 ] || set -- $(git grep -hoE 'RegisteredScreen<[^;]*;' src | grep -oE '"\w+"' | tr -d '"' | sort -u)
printf '%-40s %8s %8s %8s   %8s %8s %8s\n' screen opening dearest steady drawn: dearest steady
printf '%s\n' "$@" | xargs -P 4 -I{} bash -c 'row {}'
