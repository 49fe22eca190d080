#!/usr/bin/env bash
# tools/run-tests.sh PROGRAM [ARGUMENT...]: runs the tests in as many shards as there are cores, each with a data
# folder of its own, and shows the output of the shards that fail.
set -uo pipefail
program=$1
shift
shards=$(nproc)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy GTEST_TOTAL_SHARDS=$shards
export UBSAN_OPTIONS=print_stacktrace=1
pids=()
for ((i = 0; i < shards; i++)); do
    mkdir "$work/$i"
    GTEST_SHARD_INDEX=$i KEL_DATA="$work/$i" "$program" --gtest_brief=1 "$@" >"$work/$i.log" 2>&1 &
    pids+=($!)
done
failed=0
for ((i = 0; i < shards; i++)); do
    wait "${pids[$i]}" && continue
    failed=1
    tail -n 200 "$work/$i.log"
    grep -a -A 4 ': Failure$' "$work/$i.log"  # it may have come long before
    grep -a '^\[  FAILED' "$work/$i.log"
done
ran=$(grep -ho '[0-9]* tests\? from [0-9]* test suites\? ran' "$work"/*.log | awk '{n += $1} END {print n + 0}')
echo "$ran tests ran$([ $failed = 0 ] && echo ", all passed" || echo ", some failed")"
exit $failed
