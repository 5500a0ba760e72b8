# Shared by ./play, ./test and ./web: installs what is missing, then builds.

missing_packages() {  # FILE, a package a line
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
        echo "Some packages are missing. Install them with this command, then start again:" >&2
        echo "  sudo sh -c 'apt-get update && apt-get install -y --no-install-recommends ${missing% }'" >&2
        exit 1
    fi
    echo "Installing ${missing% }"
    apt-get update -qq
    DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# prepare PRESET TARGET
prepare() {
    install_packages packages.txt
    npm ls >/dev/null 2>&1 || npm ci --loglevel=error
    cmake --preset "$1" >/dev/null
    cmake --build "build/$1" --target "$2"
}
