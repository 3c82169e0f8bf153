#!/bin/bash
# What a frame of the home screen costs: computing time of the frame thread, in milliseconds.
#
#   bench/play/home.sh         after ./play has built the game once
cd "$(dirname "$0")/../.." || exit 1
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
game() { build/bin/game --headless --fast --data "$data/player" "$@" >"$data/log" 2>&1 || { tail "$data/log"; exit 1; }; }

game --script bench/play/install.play
game --script bench/play/home.play --stats "$data/stats.json"
grep -E '"(frames|frame ms|most draw calls|most nodes)"' "$data/stats.json"
