# What ./play and ./test have in common; read with `source`. Each stage prints one line; when one fails, the
# end of its log and the log's path follow.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

# The compiler and flags that a profile names are for other projects, and may be too old for this one.
unset CC CXX CFLAGS CXXFLAGS LDFLAGS

# Where root has built, a user can't: that is said with what to do, before anything fails for it.
check_owner() {
    local foreign
    foreign=$(find "$1" ! -user "$(id -un)" ! -writable -print -quit 2>/dev/null)
    [ -z "$foreign" ] && return
    echo "$foreign belongs to $(stat -c %U "$foreign"), who has built here before. To build as $(id -un), give it back:"
    echo "  sudo chown -R $(id -un): '$(realpath "$1")'"
    exit 1
}

cache=${XDG_CACHE_HOME:-$HOME/.cache}/gorvan
logs=$cache/logs
check_owner "$cache"
mkdir -p "$logs" || exit 1

# Ctrl-C just ends. The stage's command has had it too.
shown=
trap '[ -n "$shown" ] && kill $shown 2>/dev/null; echo; exit 130' INT

# On a terminal a stage's line renews itself with what the log tells: ninja's count, the package or the file at hand.
show_progress() {
    while kill -0 $$ 2>/dev/null; do
        printf '\r\e[K%s %s' "$1" "$(tail -n 50 "$2" | sed -nE 's|^\[([0-9]+/[0-9]+)\].*|\1|p
            s|^(making file [0-9]+/[0-9]+)$|(\1)|p
            s/^Get:[0-9]+ [^ ]+ [^ ]+ [^ ]+ ([^ []+).*/(fetching \1)/p
            s/^(Unpacking|Setting up) ([^ :]+).*/(\2)/p' | tail -n 1)"
        sleep 0.5
    done
}

# What a failed stage's log says: the missing network in one sentence; what ninja's failed commands said, without the
# commands, and CMake and the packer, which speak before ninja says that they failed; else whatever looks like an error.
show_failure() {
    if grep -q '^Err:' "$1" && ! grep -qE '^(Get|Hit):' "$1"; then
        echo "The packages can't be fetched, since no server answers. Is this computer online?"
        return
    fi
    awk '/^\[[0-9]+\/|^ninja: |^-- / {said = 0} /^FAILED: / {said = NR}
         /^pack: |^CMake Error|^--   .*ackage/ {said = -1} said && NR > said + 1' "$1" |
        head -n 20 | grep . || grep -E -m 20 '^E: |error|Error' "$1" || tail -n 20 "$1"
}

# stage "what it does" log-name command...
stage() {
    local what=$1 log=$logs/$2.log
    shift 2
    : >"$log"
    [ -t 1 ] && show_progress "$what" "$log" &
    shown=$!
    local status=0
    [ -t 1 ] || echo "$what"
    "$@" >>"$log" 2>&1 </dev/null || status=$?
    if [ -t 1 ]; then
        kill $shown 2>/dev/null
        wait $shown 2>/dev/null
        printf '\r\e[K%s\n' "$what"
    fi
    shown=
    if [ $status != 0 ]; then
        show_failure "$log"
        echo "failed; the whole log: $log"
        exit 1
    fi
}

install_packages() {
    local missing
    missing=$(comm -13 \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort) \
        <(grep -v '^#' packages.txt | sort))
    [ -z "$missing" ] && return
    local root=
    [ "$(id -u)" = 0 ] || root=sudo
    # The question for a password comes before the stage, whose line would be painted over it.
    if ! $root true; then
        echo "Some packages are missing, and only root can install them. Let root run this, then start again:"
        echo "  apt-get update; apt-get install -y --no-install-recommends" $missing
        exit 1
    fi
    stage "Installing $(wc -w <<<"$missing") packages" install $root sh -c "
        export DEBIAN_FRONTEND=noninteractive LC_ALL=C.UTF-8
        apt-get update # fails for any broken repository, though this needs only Debian's own
        apt-get install -y --no-install-recommends $(tr '\n' ' ' <<<"$missing")"
}

# build FOLDER TARGET [CMake options...]
build() {
    local folder=$1 target=$2
    shift 2
    if [ -d "$folder" ]; then
        check_owner "$folder"
        # A build folder keeps its place and its compiler. One that was moved or copied with the project, or for which
        # somebody has named a compiler, is made anew. Who wants another one calls CMake, with a folder build-NAME.
        local place
        place=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null)
        if [ ! "$place" -ef . ] || grep -q '^CMAKE_CXX_COMPILER:' "$folder/CMakeCache.txt"; then rm -rf "$folder"; fi
    fi
    if [ ! -f "$folder/build.ninja" ] || [ -n "$*" ]; then
        stage "Preparing $folder" "prepare-$folder" cmake -G Ninja -B "$folder" "$@"
    fi
    stage "Building $([ "$target" = play ] && echo the game || echo the game and its tests)" "build-$folder" ninja -C "$folder" "$target"
}
