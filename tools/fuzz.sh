#!/usr/bin/env bash
# tools/fuzz.sh [SECONDS] [NAME...]: runs the fuzz targets (all *Fuzz.cpp, or those named) for so many seconds each.
# They begin with the inputs that stand beside their source; what they find on the way stays in build/fuzz.
set -euo pipefail
cd "$(dirname "$0")/.."
seconds=${1:-10}
shift || true
sources=$(git ls-files '*Fuzz.cpp')
[ $# -eq 0 ] || sources=$(for name in "$@"; do grep "/$name.cpp$" <<<"$sources"; done)
for source in $sources; do
    name=$(basename "$source" .cpp)
    tools/build.sh Test "$name" >/dev/null
    found=build/fuzz/$name
    mkdir -p "$found"
    corpus=${source%.cpp}.corpus
    echo "$name"
    "build/test/$name" -max_total_time="$seconds" -timeout=5 -rss_limit_mb=2048 -close_fd_mask=2 -print_final_stats=0 \
        -artifact_prefix="$found-" "$found" $([ -d "$corpus" ] && echo "$corpus") 2>&1 | tail -n 1
done
