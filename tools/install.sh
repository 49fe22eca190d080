#!/usr/bin/env bash
# tools/install.sh [bench]: installs what building and running the client needs, when something of it is missing, and with
# "bench" also what only the benchmarks need. Without a font, the client only lacks that one's letters: one that can't be
# installed is tried again after a week.
set -euo pipefail
cd "$(dirname "$0")/.."

packages=(clang-19 llvm-19 lld-19 libclang-rt-19-dev clang-format-19 ccache cmake ninja-build pkg-config git
    libsdl2-dev libfreetype-dev libharfbuzz-dev libsdl2-image-dev libsdl2-mixer-dev libtheora-dev libfribidi-dev zlib1g-dev
    libcurl4-openssl-dev libssl-dev libsqlite3-dev nlohmann-json3-dev libgtest-dev libgmock-dev
    libimgui-dev fonts-open-sans fonts-dejavu-core fonts-wqy-microhei fonts-tlwg-loma-ttf fonts-lohit-deva
    fonts-noto-color-emoji xvfb)
[[ ${1:-} != bench ]] || packages+=(libbenchmark-dev libboost-dev libmsgpack-cxx-dev)

missing=() fonts=()
for package in "${packages[@]}"; do
    dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q "ok installed" && continue
    [[ $package == fonts-* ]] || { missing+=("$package"); continue; }
    [ -n "$(find "build/$HOSTNAME-lacks-$package" -mtime -7 2>/dev/null)" ] || fonts+=("$package")
done
[ ${#missing[@]} -eq 0 ] && [ ${#fonts[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]} ${fonts[*]}"
sudo=
[ "$(id -u)" -eq 0 ] || sudo=sudo
install() { DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends "$@" >/dev/null; }
$sudo apt-get update -qq || true  # what is known may do
[ ${#missing[@]} -eq 0 ] || install "${missing[@]}"
for font in "${fonts[@]}"; do
    install "$font" && continue
    echo "Some letters won't be shown: $font is missing"
    # Whoever installs for another user leaves no files that this one can't change.
    [ ! -O . ] || { mkdir -p build && touch "build/$HOSTNAME-lacks-$font"; }
done
