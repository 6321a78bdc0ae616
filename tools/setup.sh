# Sourced by ./run and ./check: installs the packages of tools/packages.txt that this machine lacks.
install_missing() {
    command -v dpkg-query >/dev/null || { echo "This needs a Debian machine, or the packages of tools/packages.txt."; return 0; }
    local missing=()
    while read -r package; do
        [ -n "$package" ] || continue
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done <tools/packages.txt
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
