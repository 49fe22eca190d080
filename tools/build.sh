#!/usr/bin/env bash
# tools/build.sh Test|Release TARGET...: configures build/<kind> once and builds the targets there.
set -euo pipefail
cd "$(dirname "$0")/.."
kind=$1
shift
dir=build/${kind,,}
[[ " $* " != *" bench "* ]] || tools/install.sh bench
# The build folder of a copied checkout belongs to the other one, and would build its sources.
sources=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$dir/CMakeCache.txt" 2>/dev/null || true)
[[ -f $dir/build.ninja && $sources -ef . ]] || cmake --fresh -S . -B "$dir" -G Ninja -DCMAKE_BUILD_TYPE="$kind" \
    -DCMAKE_CXX_COMPILER=clang++-19 >/dev/null
# A file that is saved while it is compiled is older than its object, so ninja wouldn't compile it again. Hence a newer time.
touch "$dir/begun"
trap 'find . -path ./build -prune -o -name "*.[ch]*" -newer "$dir/begun" -exec touch {} +' EXIT
# Others may be building here too: no new job starts while more run than the cores can serve.
cmake --build "$dir" --target "$@" -- -k 0 -l $(($(nproc) * 3))
