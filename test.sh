#!/usr/bin/env bash
# Builds and runs every test. Arguments go to the test program: ./test.sh --gtest_filter='Mail*' builds only the tests of
# the folders where these stand.
set -euo pipefail
cd "$(dirname "$0")"
tools/install.sh
program=tests
for argument in "$@"; do
    [[ $argument == --gtest_filter=* ]] || continue
    chosen=$(tools/choose-tests.sh "${argument#*=}") || { echo "There is no test ${argument#*=}"; exit 1; }
    program=chosen_tests
    mkdir -p build/test
    cmp -s - build/test/chosen-tests.txt <<<"$chosen" || echo "$chosen" >build/test/chosen-tests.txt
done
tools/build.sh Test $program
tools/run-tests.sh build/test/$program "$@"
