# Shared by ./play, ./test and ./web: installs missing packages, then builds.

missing_packages() {  # FILE with one package per line
    needed=$(cat "$1")
    command -v npm >/dev/null || needed="$needed npm"
    for package in $needed; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || echo "$package"
    done
}

install_packages() {  # FILE
    missing=$(missing_packages "$1" | tr '\n' ' ')
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        root=$(command -v sudo >/dev/null && echo "sudo sh" || echo "su -")
        echo "Some packages are missing. Install them with this command, then start again:" >&2
        echo "  $root -c 'apt-get update && apt-get install -y --no-install-recommends ${missing% }'" >&2
        exit 1
    fi
    echo "Installing ${missing% }"
    apt-get update -qq
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

prepare() {  # PRESET TARGET [more arguments for cmake]
    install_packages packages.txt
    preset=$1 target=$2
    shift 2
    if ! npm ls >/dev/null 2>&1; then
        echo "Fetching the fonts"  # if the registry can't be reached, this takes a minute to fail
        npm ci --loglevel=error
    fi
    cmake --preset "$preset" "$@" >/dev/null
    cmake --build "build/$preset" --target "$target"
}
