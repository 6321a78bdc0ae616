# Sourced by ./run and ./check: installs the packages that this machine lacks.
#   install_missing LISTS
install_missing() {
    command -v dpkg-query >/dev/null || { echo "This needs a Debian machine, or the packages of $*."; return 0; }
    local missing=()
    while read -r package; do
        [ -n "$package" ] || continue
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done < <(cat "$@")
    [ ${#missing[@]} -gt 0 ] || return 0

    echo "Installing what is missing: ${missing[*]}"
    local root=()
    if [ "$(id -u)" != 0 ]; then
        if ! command -v sudo >/dev/null; then
            echo "That needs rights which you don't have here. As root, run: apt-get install ${missing[*]}" >&2
            return 1
        fi
        root=(sudo)
    fi
    if ! { "${root[@]}" apt-get update -qq &&
           "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null; }; then
        echo "The packages could not be installed (no network, or no rights). Needed: ${missing[*]}" >&2
        return 1
    fi
}

# Builds, and shows that it works: ninja's own line on a terminal, a line for every tenth elsewhere.
#   build PRESET [targets]
build() {
    local preset=$1 target words=() line tenth=0
    shift
    for target in "$@"; do words+=(--target "$target"); done
    # Later on, ninja sees by itself when the build has to be prepared anew.
    if [ ! CMakePresets.json -ot "build/$preset/build.ninja" ]; then
        echo "Preparing the build \"$preset\" ..."
        cmake --preset "$preset" >build-"$preset".log 2>&1 || { cat build-"$preset".log; return 1; }
        rm -f build-"$preset".log
    fi
    if [ -t 1 ]; then
        cmake --build "build/$preset" "${words[@]}"
        return
    fi
    cmake --build "build/$preset" "${words[@]}" | while IFS= read -r line; do
        if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
            if ((BASH_REMATCH[1] * 10 / BASH_REMATCH[2] > tenth)); then
                tenth=$((BASH_REMATCH[1] * 10 / BASH_REMATCH[2]))
                echo "Building: ${tenth}0%"
            fi
        elif [[ $line != "ninja: no work to do." && $line != "-- "* ]]; then
            echo "$line"
        fi
    done
}
