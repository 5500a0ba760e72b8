# Shared by ./play and ./test: installs what is missing, then builds.

install_packages() {
    missing=""
    for package in $(cat packages.txt) $(command -v npm >/dev/null || echo npm); do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
    done
    [ -z "$missing" ] && return
    if [ "$(id -u)" = 0 ]; then
        apt-get update -qq
        DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
    else
        echo "Some packages are missing. Install them with this command, then start again:" >&2
        echo "  sudo apt-get install --no-install-recommends$missing" >&2
        exit 1
    fi
}

# prepare PRESET TARGET
prepare() {
    install_packages
    [ -d node_modules/@fontsource/barlow ] || npm ci --silent
    cmake --preset "$1" >/dev/null
    cmake --build "build/$1" --target "$2"
}
