# Shared by ./run, ./test and ./bench.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
jobs=${JOBS:-$(nproc)}

say() { printf '\033[1m%s\033[0m\n' "$*"; }
fail() {
  printf '%s\n' "$*" >&2
  exit 1
}

# need PURPOSE...: installs the packages that are missing.
need() {
  local purpose missing=()
  for purpose in "$@"; do
    while read -r -a words; do
      [ "${words[0]:-}" = "$purpose" ] || continue
      for name in "${words[@]:1}"; do
        dpkg-query -W -f '${Status}' "$name" 2>/dev/null | grep -q 'ok installed' || missing+=("$name")
      done
    done <tools/packages.txt
  done
  [ ${#missing[@]} -gt 0 ] || return 0
  say "Installing ${#missing[@]} packages"
  local as=()
  [ "$(id -u)" = 0 ] || as=(sudo)
  mkdir -p build
  "${as[@]}" apt-get update -qq >build/packages.log 2>&1 || true
  "${as[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}" \
    >>build/packages.log 2>&1 || fail "Packages can't be installed: ${missing[*]} (build/packages.log tells why)"
}

# make_kind KIND [TARGET...]: configures what is new and builds what changed, in build/KIND.
make_kind() {
  local kind=$1
  shift
  [ -f "build/$kind/build.ninja" ] || cmake --preset "$kind" >"build/$kind.log" 2>&1 || {
    tail -n 20 "build/$kind.log"
    fail "The build can't be set up: build/$kind.log"
  }
  say "Building $kind"
  ninja -C "build/$kind" -j "$jobs" "$@" || fail "It doesn't build: $kind"
}
