#!/bin/bash
# How long a player waits who has played before: from the icon to the first picture, and from the tap on the
# title to the notices, which open before the home screen. Java alone, which every start needs, stands beside it.
#
#   bench/play/start.sh        after ./play has built the game once
cd "$(dirname "$0")/../.." || exit 1
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
game() { build/bin/game --headless --data "$data/player" "$@" >"$data/log" 2>&1 || { tail "$data/log"; exit 1; }; }

export LC_ALL=C # whose times have a point

# middle COMMAND…: the seconds of the middle one of five runs
middle() {
    for _ in 1 2 3 4 5; do
        local start=$EPOCHREALTIME
        "$@"
        echo "$EPOCHREALTIME $start" | awk '{print $1 - $2}'
    done | sort -n | sed -n 3p
}

# seconds SCRIPT: the same for these lines
seconds() {
    printf '%b' "$1" >"$data/script"
    middle game --script "$data/script"
}

game --fast --script bench/play/install.play
title='until "btn_start.png" 60\nwait 0.5\ntap "btn_start.png"\n'
java=$(middle java -version 2>/dev/null)
picture=$(seconds 'until "caution_page.png"\n')
tapped=$(seconds "$title")
notices=$(seconds "${title}until \"info_header.png\" 60\n")
echo "Java alone               $java s"
echo "icon to first picture    $picture s"
echo "tap to notices           $(echo "$notices $tapped" | awk '{print $1 - $2}') s"
