#!/usr/bin/env bash
# tools/check.sh FILE|FOLDER...: checks the syntax of each source alone, which a folder's unit doesn't: there a file may lean
# on what its neighbour includes.
set -euo pipefail
cd "$(dirname "$0")/.."
headers=build/check/testing.pch
flags="-std=c++20 -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Werror -ferror-limit=8 -I. $(pkg-config --cflags sdl2 freetype2 harfbuzz fribidi)"
if [ ! -f $headers ]; then
    mkdir -p build/check
    clang++-19 $flags -fpch-instantiate-templates --include={algorithm,cmath,deque,functional,map,unordered_map,gmock/gmock.h} \
        -x c++-header /dev/null -o $headers
fi
{ find "$@" -name '*.cpp'; printf '%s\n' "$@" | grep '\.h$' || true; } |
    xargs -P 4 -n 1 clang++-19 $flags -Wno-pragma-once-outside-header -include-pch $headers -fsyntax-only -x c++
