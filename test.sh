#!/usr/bin/env bash
# Builds and runs every test. Arguments go to the test program: ./test.sh --gtest_filter='Mail*'
set -euo pipefail
cd "$(dirname "$0")"
tools/install.sh
tools/build.sh Test tests
tools/run-tests.sh build/test/tests "$@"
