#!/usr/bin/env bash
# tools/choose-tests.sh FILTER: lists the files that hold the tests of a --gtest_filter, and the fixtures that all tests
# share: the files without a test, or with a header. Fails when it finds no such test.
set -euo pipefail
cd "$(dirname "$0")/.."
# Tests with parameters are called Group/Suite.Name/0.
pattern=$(sed 's/-.*//; s/^$/*/; s/\/[0-9]*\(:\|$\)/\1/g; s/[^:]*\///g; s/\./\\./g; s/\*/.*/g; s/?/./g; s/:/|/g' <<<"$1")
mapfile -t files < <(find . \( -name build -o -name .git \) -prune -o -name '*Test.cpp' -printf '%P\n' | sort)
test='^(TYPED_)?TEST(_F|_P)?\('

grep -HE "$test" "${files[@]}" | sed -E 's/:[A-Z_]+\((\w+), *(\w*).*/ \1.\2/' | grep -E " ($pattern)$" | cut -d' ' -f1 | uniq
grep -LE "$test" "${files[@]}" || true
for file in "${files[@]}"; do
    [ ! -f "${file%.cpp}.h" ] || echo "$file"
done
