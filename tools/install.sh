#!/usr/bin/env bash
# tools/install.sh [bench]: installs what building and running the client needs, when something of it is missing, and with
# "bench" also what only the benchmarks need.
set -euo pipefail

packages=(clang-19 llvm-19 lld-19 libclang-rt-19-dev clang-format-19 ccache cmake ninja-build pkg-config git
    libsdl2-dev libfreetype-dev libharfbuzz-dev libsdl2-image-dev libsdl2-mixer-dev libtheora-dev libfribidi-dev zlib1g-dev
    libcurl4-openssl-dev libssl-dev libsqlite3-dev nlohmann-json3-dev libgtest-dev libgmock-dev
    libimgui-dev fonts-open-sans fonts-dejavu-core fonts-wqy-microhei fonts-tlwg-loma-ttf fonts-lohit-deva
    fonts-noto-color-emoji xvfb)
[[ ${1:-} != bench ]] || packages+=(libbenchmark-dev libboost-dev libmsgpack-cxx-dev)

missing=()
for package in "${packages[@]}"; do
    dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q "ok installed" || missing+=("$package")
done
[ ${#missing[@]} -eq 0 ] && exit 0

echo "Installing: ${missing[*]}"
sudo=
[ "$(id -u)" -eq 0 ] || sudo=sudo
$sudo apt-get update -qq
DEBIAN_FRONTEND=noninteractive $sudo apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
