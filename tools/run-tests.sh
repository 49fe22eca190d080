#!/usr/bin/env bash
# tools/run-tests.sh PROGRAM [ARGUMENT...]: runs the tests in shards, each with a data folder of its own and as many at once
# as there are cores, and shows the output of the tests that fail.
set -uo pipefail
program=$1
shift
work=$(mktemp -d) || exit 1
trap 'rm -rf "$work"' EXIT
export SDL_VIDEODRIVER=dummy SDL_AUDIODRIVER=dummy UBSAN_OPTIONS=print_stacktrace=1
export ASAN_SYMBOLIZER_PATH=/usr/lib/llvm-19/bin/llvm-symbolizer

listed=$("$program" --gtest_list_tests "$@" | grep -c '^  ')
# Some tests take a minute: so there are many small shards, and no core waits long for the last one.
cores=$(nproc)
shards=$(((listed + 2) / 3 < cores ? (listed + 2) / 3 : cores + listed / 30))
run_shard() {
    mkdir "$work/$1"
    GTEST_TOTAL_SHARDS=$shards GTEST_SHARD_INDEX=$1 KEL_DATA="$work/$1" "$program" "${@:2}" >"$work/$1.log" 2>&1
    echo $? >"$work/$1.status"
    rm -rf "${work:?}/$1"
}
for ((i = 0; i < shards; i++)); do
    ((i < cores)) || wait -n
    run_shard $i "$@" &
done
wait

# Of a shard's log: each test that failed, the one in which it died, and what a sanitizer said at its end.
failures() {
    awk 'function show(  i) {
             for (i = 1; i <= n; i++) if (i <= 70 || i > n - 50) print kept[i]; else if (i == 71) print "..."
             n = 0
         }
         /^\[ RUN      \]/ { n = 0; telling = 0; kept[++n] = $0; next }
         /^\[       OK \]|^\[  SKIPPED \]|^\[----------\]|^\[==========\]|^\[  PASSED  \]/ { n = 0; next }
         /: Failure$|ERROR: |runtime error: / && !telling++ && n > 9 {  # of the log before it, the last lines
             for (i = 2; i <= 9; i++) kept[i] = kept[n - 9 + i]
             n = 9
         }
         { kept[++n] = $0 }
         /^\[  FAILED  \]/ { show() }
         END { show() }' "$1"
}

status=$((listed == 0))
for ((i = 0; i < shards; i++)); do
    [ "$(<"$work/$i.status")" = 0 ] && continue
    status=1
    failures "$work/$i.log"
done
count() { cat /dev/null "$work"/*.log 2>/dev/null | grep -ac "$1"; }
passed=$(count '\[       OK \]')
skipped=$(count '\[  SKIPPED \].* ms)$')
failed=$(($(count '\[ RUN      \]') - passed - skipped))
missed=$((listed - passed - skipped - failed))
[ $missed -gt 0 ] && echo "$missed tests didn't run: their program had died"
[ $status = 1 ] && [ $failed = 0 ] && echo "No test failed, but none was found or a program didn't end well"
echo "$passed passed, $failed failed"
exit $status
