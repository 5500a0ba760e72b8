# Shared by ./play, ./test and ./web: installs missing packages, then builds.

missing_packages() {  # FILES with one package per line
    needed=$(cat "$@")
    command -v npm >/dev/null || needed="$needed npm"
    for package in $needed; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || echo "$package"
    done
}

install_packages() {  # FILES
    missing=$(missing_packages "$@" | tr '\n' ' ')
    [ -n "$missing" ] || return 0
    if [ "$(id -u)" != 0 ]; then
        root=$(id -nG | grep -qw sudo && echo "sudo sh" || echo "su -")  # others may have sudo, but not use it
        echo "Some packages are missing. Install them with this command, then start again:" >&2
        echo "  $root -c 'apt-get update && apt-get install -y --no-install-recommends ${missing% }'" >&2
        exit 1
    fi
    echo "Installing ${missing% }"
    run_apt update
    warnings=$problem  # from run_apt; without a network, only these say so
    run_apt install -y --no-install-recommends $missing || {
        echo "$warnings" >&2
        exit 1
    }
}

run_apt() {  # waits while the system updates itself, as new machines do after they start
    waits=
    until problem=$(LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" 2>&1 >/dev/null); do
        case $problem in
            *"Could not get lock"*)
                [ "$waits" ] || echo "Waiting for another program that installs packages"
                waits=yes
                sleep 2
                ;;
            *) echo "$problem" >&2 && return 1 ;;
        esac
    done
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
