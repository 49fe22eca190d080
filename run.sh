#!/usr/bin/env bash
# Builds and starts the client; --help lists what it takes.
set -euo pipefail
cd "$(dirname "$0")"
tools/install.sh
tools/build.sh Release kel
exec build/release/kel "$@"
