#!/usr/bin/env bash
# tools/check.sh [FILE|FOLDER...]: checks the house rules (tools/HouseTest.cpp), and the syntax of each source alone, which a
# folder's unit doesn't: there a file may lean on what its neighbour includes. Without arguments it takes the sources that the
# last commit and those of the four hours before it have changed: what lands together was written in that time. It takes all
# where there is no longer history, as in a shallow clone or an unpacked archive.
set -euo pipefail
cd "$(dirname "$0")/.."
mkdir -p build/check
house=build/check/house
[ $house -nt tools/HouseTest.cpp ] ||
    clang++-19 -std=c++20 -O1 -I. -fuse-ld=lld -x c++ tools/HouseTest.cpp - -lgtest -lgtest_main -o $house <<<'#include <string>
        std::string SourcePath(const std::string& path) { return "./" + path; }'
$house --gtest_brief=1
if [ $# -eq 0 ]; then
    last=$(git log -1 --format=%ct 2>/dev/null || true)
    base=$(git rev-list -1 --before=$((last - 4 * 3600)) HEAD 2>/dev/null || true)
    if [ -n "$base" ]; then
        mapfile -t changed < <(git diff --name-only --diff-filter=d "$base" -- '*.cpp' '*.h')
    else
        mapfile -t changed < <(find . -path ./build -prune -o -name '*.cpp' -print)
    fi
    [ ${#changed[@]} -gt 0 ] || exit 0
    set -- "${changed[@]}"
fi
! grep -rqF benchmark:: "$@" || tools/install.sh bench
headers=build/check/testing.pch
flags="-std=c++20 -Wall -Wextra -Wno-unused-parameter -Wno-missing-field-initializers -Werror -ferror-limit=8 -I. -DSOURCE_ROOT=\"\" $(pkg-config --cflags sdl2 freetype2 harfbuzz fribidi)"
[ $headers -nt /var/lib/dpkg/status ] ||  # upgraded headers keep an old date
    clang++-19 $flags -fpch-instantiate-templates --include={algorithm,cmath,deque,functional,map,unordered_map,gmock/gmock.h} \
        -x c++-header /dev/null -o $headers
{ find "$@" -name '*.cpp'; printf '%s\n' "$@" | grep '\.h$' || true; } |
    xargs -P "$(nproc)" -n 1 clang++-19 $flags -Wno-pragma-once-outside-header -Wno-unused-const-variable -include-pch $headers -fsyntax-only -x c++
