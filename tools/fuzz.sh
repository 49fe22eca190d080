#!/usr/bin/env bash
# tools/fuzz.sh [SECONDS] [NAME...]: runs the fuzz targets (all *Fuzz.cpp, or those named) for so many seconds each.
# They begin with the inputs that stand beside their source; what they find on the way stays in build/fuzz.
set -uo pipefail
cd "$(dirname "$0")/.."
seconds=${1:-10}
shift || true
sources=$(find . -path ./build -prune -o -name '*Fuzz.cpp' -printf '%P\n' | sort)
[ $# -eq 0 ] || sources=$(for name in "$@"; do grep "/$name.cpp$" <<<"$sources"; done)
failed=0
for source in $sources; do
    name=$(basename "$source" .cpp)
    found=build/fuzz/$name
    mkdir -p "$found"
    tools/build.sh Test "$name" >"$found.log" 2>&1 || { grep error "$found.log"; failed=1; continue; }
    corpus=${source%.cpp}.corpus
    "build/test/$name" -max_total_time="$seconds" -timeout=5 -rss_limit_mb=2048 -close_fd_mask=2 \
        -artifact_prefix="$found-" "$found" $([ -d "$corpus" ] && echo "$corpus") >"$found.log" 2>&1 || failed=1
    echo "$name: $(tail -n 1 "$found.log")"
done
exit $failed
