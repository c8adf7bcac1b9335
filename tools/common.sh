# Shared by ./run, ./test, ./bench and the scripts in tools/.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."
mkdir -p build
jobs=${JOBS:-$(nproc)}
# The clang of the release, but Debian 12's own is too old. "@" stands for this in tools/packages.txt.
clang=
[[ $(cat /etc/debian_version 2>/dev/null) != 12* ]] || clang=-16
release=$(. /etc/os-release && echo "${VERSION_CODENAME:-}")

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
        name=${name/@/$clang}
        dpkg-query -W -f '${Status}' "$name" 2>/dev/null | grep -q 'ok installed' || missing+=("$name")
      done
    done <tools/packages.txt
  done
  [ ${#missing[@]} -gt 0 ] || return 0
  say "Installing ${#missing[@]} packages"
  local as=()
  [ "$(id -u)" = 0 ] || as=(sudo)
  "${as[@]}" apt-get update -qq >build/packages.log 2>&1 || true
  "${as[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends \
    -o DPkg::Lock::Timeout=600 "${missing[@]}" >>build/packages.log 2>&1 || {
    tail -n 20 build/packages.log
    fail "Packages can't be installed: ${missing[*]} (see build/packages.log)"
  }
}

# make_kind KIND [TARGET...]: configures what is new and builds what changed, in build/KIND.
make_kind() {
  local kind=$1
  shift
  (
    flock -n 9 || { say "Waiting for another build of $kind" && flock 9; }
    # The files of a build name its checkout by absolute paths, so it can't go on in one that was moved or copied. Another
    # release of the system has another compiler and other libraries.
    configured=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$kind/CMakeCache.txt" 2>/dev/null || true)
    [[ $configured -ef . && $(cat "build/$kind/release" 2>/dev/null) = "$release" ]] ||
      rm -rf "build/$kind/"{build.ninja,CMakeCache.txt,CMakeFiles}
    [ "build/$kind/build.ninja" -nt CMakePresets.json ] || CXX=clang++$clang cmake --preset "$kind" >"build/$kind.log" 2>&1 || {
      tail -n 20 "build/$kind.log"
      fail "The build can't be set up: build/$kind.log"
    }
    echo "$release" >"build/$kind/release"
    say "Building $kind"
    ninja -C "build/$kind" -j "$jobs" "$@" || fail "The build failed: $kind"
  ) 9>"build/$kind.lock"
}

# when_changed STAMP INPUT... -- COMMAND...: runs it unless it has already succeeded with these inputs.
when_changed() {
  local stamp=$1 inputs=() sum
  shift
  while [ "$1" != -- ]; do inputs+=("$1") && shift; done
  shift
  sum=$(find "${inputs[@]}" -type f ! -name '*.pyc' ! -name '*.md' -print0 |
    LC_ALL=C sort -z | xargs -0 cksum | cksum)
  [ "$sum" != "$(cat "$stamp" 2>/dev/null)" ] || return 0
  rm -f "$stamp"
  "$@" || fail "The sample data can't be made."
  printf '%s\n' "$sum" >"$stamp"
}

draw_pictures() {
  say "Drawing the sample's pictures"
  rm -rf build/drawn
  JOBS=$jobs /usr/bin/python3 -B sandbox/pictures build/drawn
}

# make_data KIND: brings build/data/ up to date, with the program of build/KIND. Every kind writes the same bytes.
make_data() {
  local program=build/$1/sample_data emulator=()
  [ "$1" != arm64 ] || emulator=(qemu-aarch64 -L build/arm64-root)
  make_kind "$1" sample_data
  (
    flock -n 9 || { say "Waiting for the sample data, which another start writes" && flock 9; }
    [ -d build/drawn ] || rm -f build/drawn.made
    [ -d build/data ] || rm -f build/data.made
    when_changed build/drawn.made sandbox/pictures sandbox/data/maps -- draw_pictures
    when_changed build/data.made "$program" build/drawn.made sandbox/client.ini sandbox/data -- \
      "${emulator[@]}" "$program" sandbox build/drawn build/data
  ) 9>build/data.lock
}
