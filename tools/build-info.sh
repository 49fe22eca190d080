#!/usr/bin/env bash
# tools/build-info.sh FILE: writes the values of app/GameLastBuildInfo.h into a source file, if they have changed.
set -euo pipefail
cd "$(dirname "$0")/.."

revision() { git rev-list --count HEAD -- "$@" 2>/dev/null || echo 0; }
values() {
    echo '#include "app/GameLastBuildInfo.h"'
    echo
    echo "const char* const GameLastBuildInfo::MainRevision = \"$(revision)\";"
    echo "const char* const GameLastBuildInfo::RelativeUrl = \"$(git rev-parse --abbrev-ref HEAD 2>/dev/null | tr -cd 'A-Za-z0-9/._-')\";"
    echo "const char* const GameLastBuildInfo::LastChangedDate = \"$(TZ=UTC git log -1 --date=format-local:%Y-%m-%dT%H:%M:%S.000000Z --format=%cd 2>/dev/null)\";"
    echo "const char* const GameLastBuildInfo::UiDatabaseRevision = \"$(revision content/ui)\";"
    echo "const char* const GameLastBuildInfo::EditorDatabaseRevision = \"$(revision content/scene content/tables)\";"
}

new=$(values)
[ -f "$1" ] && [ "$new" = "$(cat "$1")" ] || echo "$new" >"$1"
