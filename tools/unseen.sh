#!/usr/bin/env bash
# tools/unseen.sh COMMAND...: runs it with a display and speakers of its own, which nobody sees or hears.
set -euo pipefail
# The display's server takes a free number and says which: so any number of these can run at once.
exec {numbers}< <(exec Xvfb -displayfd 1 -screen 0 1280x1024x24 -nolisten tcp 2>/dev/null)
trap "kill $! 2>/dev/null" EXIT
read -r -t 60 number <&$numbers || { echo "no display started" >&2 && exit 1; }
DISPLAY=:$number SDL_AUDIODRIVER=dummy "$@"
