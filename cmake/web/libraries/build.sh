#!/bin/sh
# Builds the third-party libraries that the game needs in browsers, from Debian's sources, once for all checkouts. Exits
# with 75 if the sources can't be downloaded, which is the only reason for which CI may skip the browser tests.
set -e
folder=$(cd "$(dirname "$0")" && pwd)
mkdir -p "$QF_WEB_LIBRARIES"
exec 9>"$QF_WEB_LIBRARIES/lock"
flock 9  # another checkout may be building them
[ ! -e "$QF_WEB_LIBRARIES/made" ] || exit 0

echo "Building the libraries for browsers"
log=$QF_WEB_LIBRARIES/log  # shown only if the build fails
trap '[ $? = 0 ] || tail -n 40 "$log" >&8' EXIT
exec 8>&2 >"$log" 2>&1
cd "$QF_WEB_LIBRARIES"
rm -rf sources build include lib licences
mkdir -p sources licences apt/lists/partial apt/parts

# Few machines have source packages enabled, so apt gets package lists of its own.
for list in /etc/apt/sources.list.d/*.sources; do
    [ ! -e "$list" ] || sed 's/^Types:.*/Types: deb-src/' "$list" >"apt/parts/${list##*/}"
done
for list in /etc/apt/sources.list /etc/apt/sources.list.d/*.list; do
    [ ! -e "$list" ] || sed -n 's/^deb /deb-src /p' "$list" >"apt/parts/$(basename "$list" .list).list"
done
private_apt() {
    apt-get -qq -o Dir::Etc::sourcelist=/dev/null -o Dir::Etc::sourceparts="$PWD/../apt/parts" \
        -o Dir::State::lists="$PWD/../apt/lists" "$@"
}
cd sources
small="fmtlib freetype glm libogg libsdl2 libsodium libtheora libvorbis libzstd simdjson utf8proc"
private_apt update || exit 75
ls ../apt/lists/*Sources* || exit 75  # without a network, apt only warns
private_apt source --print-uris llvm-toolchain-19 $small  # fails if a name is wrong
private_apt source --download-only llvm-toolchain-19 $small || exit 75
for packaging in *.debian.tar.*; do
    tar -xOf "$packaging" debian/copyright >"../licences/${packaging%%_*}.txt"
done
for library in $small; do
    dpkg-source --no-check -x "$library"_*.dsc "$library"
done
mkdir llvm-toolchain-19  # only the C++ library is needed
tar -xf llvm-toolchain-19_*.orig.tar.xz -C llvm-toolchain-19 --strip-components 1 --wildcards \
    '*/libcxx/include/*' '*/libcxx/src/*' '*/libcxx/vendor/*' '*/libcxxabi/include/*'
rm -- *.tar.* *.dsc
cd ..

cmake -G Ninja -S "$folder" -B build -DCMAKE_BUILD_TYPE=Release -DSOURCES="$PWD/sources" \
    -DCMAKE_TOOLCHAIN_FILE=/usr/share/emscripten/cmake/Modules/Platform/Emscripten.cmake \
    -DCMAKE_C_FLAGS_RELEASE=-O2 -DCMAKE_CXX_FLAGS_RELEASE=-O2 -DCMAKE_INSTALL_PREFIX="$PWD"
cmake --build build --target install
rm -rf sources build apt
touch made
