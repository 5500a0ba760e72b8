#!/bin/sh
# Names every source that isn't formatted, and fails then. To format them: clang-format -i FILE...
cd "$(dirname "$0")/.."
find apps engine game paint screens tests view -name '*.[ch]pp' -print0 |
    xargs -0 -P "$(nproc)" -n 50 clang-format --dry-run --Werror
