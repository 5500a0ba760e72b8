#!/bin/sh
# Collects the licences of all libraries that a program was built with: those of every package whose headers were read.
#     cmake/licences.sh BUILD-FOLDER TO-FOLDER
set -e
mkdir -p "$2"
packages=$(ninja -C "$1" -t deps | grep -o ' /usr/[^ ]*' | sort -u | xargs dpkg -S | sed 's/[:,].*//' | sort -u)
for package in $packages; do
    cp "/usr/share/doc/$package/copyright" "$2/$package.txt"
done
# Many of these files only name a common licence, whose text is elsewhere on a Debian system.
grep -oh '/usr/share/common-licenses/[[:alnum:].-]*[[:alnum:]]' "$2"/*.txt | sort -u | xargs cp -t "$2"
