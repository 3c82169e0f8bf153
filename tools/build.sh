# What ./play and ./test have in common; read with `source`. Each stage prints one line; when one fails, the
# end of its log and the log's path follow.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
logs=${XDG_CACHE_HOME:-$HOME/.cache}/gorvan/logs
mkdir -p "$logs"

# stage "what it does" log-name command...
stage() {
    local what=$1 log=$logs/$2.log
    shift 2
    echo "$what"
    if ! "$@" >"$log" 2>&1 </dev/null; then
        grep -E -m 20 'error|Error|FAILED' "$log" || tail -n 20 "$log"
        echo "failed; the whole log: $log"
        exit 1
    fi
}

install_packages() {
    local missing
    missing=$(comm -13 \
        <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii  *//p' | sort) \
        <(grep -v '^#' packages.txt | sort))
    [ -z "$missing" ] && return
    local root=
    [ "$(id -u)" = 0 ] || root=sudo
    stage "Installing $(wc -w <<<"$missing") packages" install $root sh -c "
        export DEBIAN_FRONTEND=noninteractive
        apt-get update && apt-get install -y --no-install-recommends $(tr '\n' ' ' <<<"$missing")"
}

# build FOLDER TARGET [CMake options...]
build() {
    local folder=$1 target=$2
    shift 2
    if [ ! -f "$folder/build.ninja" ] || [ -n "$*" ]; then
        stage "Preparing $folder" "prepare-$folder" cmake -G Ninja -B "$folder" "$@"
    fi
    stage "Building $folder" "build-$folder" ninja -C "$folder" "$target"
}
