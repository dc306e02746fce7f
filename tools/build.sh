# What ./play and ./test share: installs the missing packages and builds. To be sourced in the checkout's folder.

say() { printf '%s\n' "$@" >&2; }

# Shows what a command prints only when it fails.
quietly() {
  local printed
  printed=$("$@" 2>&1) || { say "$printed"; return 1; }
}

install_missing() {
  command -v dpkg-query >/dev/null || return 0  # no Debian: the build names what it does not find
  local wanted installed missing rights=()
  wanted=$(grep -v '^#' packages.txt)
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p') || true
  missing=$(grep -vxF "$installed" <<<"$wanted" | paste -sd ' ') || return 0
  if [ "$(id -u)" != 0 ]; then
    if ! command -v sudo >/dev/null; then
      say "Packages are missing. An administrator can install them with:" "apt-get install $missing"
      return 1
    fi
    rights=(sudo)
    say "Installing packages needs administrator rights: sudo may ask for your password."
  fi
  say "Installing missing packages: $missing"
  quietly "${rights[@]}" sh -c 'apt-get update -q
    DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends -o DPkg::Lock::Timeout=300 "$@"' \
    apt $missing || {
    say "They could not be installed. An administrator can try:" "apt-get install $missing"
    return 1
  }
}

# build PRESET [TARGET]: an unchanged program takes no time.
build() {
  local folder=build/$1 target=${2:-all} quiet=()
  [ -t 1 ] || quiet=(-- --quiet)
  # A folder that was moved, or configured by older presets, starts anew.
  if ! grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" ||
    [ CMakePresets.json -nt "$folder/build.ninja" ]; then
    quietly cmake --fresh --preset "$1"
  fi
  cmake --build "$folder" --target "$target" "${quiet[@]}"
}
