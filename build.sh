# What ./play and ./test have in common: packages and building. To be sourced.

set -euo pipefail
cd "$(dirname "$0")"

packages=(
  # tools; libclang-rt has the sanitizers, llvm names the functions in their reports
  clang-16 lld-16 libclang-rt-16-dev llvm-16 cmake ninja-build ccache pkgconf librsvg2-bin
  # libraries
  libboost1.81-dev rapidjson-dev libfmt-dev libssl-dev libcurl4-openssl-dev libsqlite3-dev libzip-dev
  libsdl2-dev libsdl2-image-dev libwebp-dev libgl1-mesa-dri libfreetype-dev libharfbuzz-dev
  libopenal-dev libsndfile1-dev
  fonts-quicksand fonts-noto-cjk
  # tests and benchmarks
  libgtest-dev libgmock-dev libbenchmark-dev
)

missing_packages() {
  local installed
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "${packages[@]}" 2>/dev/null || true)
  for package in "${packages[@]}"; do
    grep -qx "installed $package" <<< "$installed" || echo "$package"
  done
}

install_packages() {
  local missing as_root=()
  missing=$(missing_packages)
  [[ -z $missing ]] && return

  if ! command -v apt-get > /dev/null; then
    echo "These packages of Debian 12 are missing:" $missing >&2
    exit 1
  fi
  echo "Installing what the game is built with:" $missing
  if [[ $EUID != 0 ]]; then
    if ! command -v sudo > /dev/null; then
      echo "Only root may install packages, and there is no sudo. Please install them, or run this as root." >&2
      exit 1
    fi
    as_root=(sudo)
  fi
  local apt=("${as_root[@]}" env DEBIAN_FRONTEND=noninteractive
             apt-get -o Acquire::Retries=3 -o DPkg::Lock::Timeout=300)
  "${apt[@]}" update
  "${apt[@]}" install --yes --no-install-recommends $missing
}

# build PRESET [TARGET…]: from CMakePresets.json, into build/PRESET.
build() {
  local preset=$1
  shift
  if [[ ! build/$preset/build.ninja -nt CMakePresets.json ]]; then
    [[ -e build/$preset ]] || echo "Building for the first time, which takes some minutes."
    cmake --preset "$preset" > /dev/null
  fi
  ninja -C "build/$preset" "$@"
}
