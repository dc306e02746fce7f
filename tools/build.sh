# What ./play and ./test share: installs the missing packages and builds. To be sourced in the checkout's folder.

say() { printf '%s\n' "$@" >&2; }

# Where the game finds its content: build/ may be a link to another disk.
export RIFTBANNER_CONTENT=${RIFTBANNER_CONTENT:-$PWD}

# Shows how far some work is: on a terminal in one line, elsewhere in a new one now and then. Without a text, the work is
# about to begin, or over.
progress() {
  if [ -z "${1:-}" ]; then
    next_line=$((SECONDS + 15))
    [ ! -t 2 ] || printf '\033[K' >&2
  elif [ -t 2 ]; then
    printf '  %s\033[K\r' "$1" >&2
  elif ((SECONDS >= next_line)); then
    say "  $1"
    next_line=$((SECONDS + 15))
  fi
}

# Shows what a command prints only when it fails.
quietly() {
  local printed
  printed=$("$@" 2>&1) || { say "$printed"; return 1; }
}

install_missing() {
  command -v dpkg-query >/dev/null || return 0  # no Debian: the build names what it does not find
  # Another one that comes first in PATH, such as Anaconda's, finds none of these packages.
  export PKG_CONFIG=${PKG_CONFIG:-/usr/bin/pkg-config}
  local wanted installed missing rights=()
  wanted=$(grep -v '^#' packages.txt)
  installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p') || true
  missing=$(grep -vxF "$installed" <<<"$wanted" | paste -sd ' ') || return 0
  if [ "$(id -u)" != 0 ]; then
    if ! command -v sudo >/dev/null; then
      say "Packages are missing. An administrator can install them with:" "apt-get update && apt-get install $missing"
      return 1
    fi
    rights=(sudo)
    say "Installing packages needs administrator rights: sudo may ask for your password."
  fi
  say "Installing missing packages: $missing"
  # sudo hands on no file but the usual three: how far apt has come goes where its words would, and these to the log.
  local log=$(mktemp)
  "${rights[@]}" sh -c 'exec 3>&1 >&2
    apt-get update -q
    echo waiting >&3
    DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends -o DPkg::Lock::Timeout=300 \
      -o APT::Status-Fd=3 "$@"' apt $missing 2>"$log" </dev/null | follow_apt || {
    say "$(cat "$log")" "They could not be installed. An administrator can try:" "apt-get update && apt-get install $missing"
    rm "$log"
    return 1
  }
  rm "$log"
}

# Reads what apt tells about its work, in lines such as pmstatus:g++:42.5:Unpacking g++
follow_apt() {
  local kind percent
  progress
  while IFS=: read -r kind _ percent _; do
    case $kind in
      waiting) progress "waiting for apt" ;;  # for minutes, while the system updates itself
      dlstatus) progress "downloading ${percent%.*}%" ;;
      pmstatus) progress "installing ${percent%.*}%" ;;
    esac
  done
  progress
}

# Reads what ninja prints: how far it is, between two marks, and what went wrong, but for the very long command.
follow_ninja() {
  local line far
  progress
  while IFS=$'\1' read -r line far _; do
    if [ -z "$far" ]; then
      [ "$line" = "ninja: no work to do." ] || say "$line"
      [[ $line != "FAILED: "* ]] || read -r line || break
    elif [[ $far != "building 0 "* ]]; then
      progress "$far"
    fi
  done
  progress
}

# An older CMake would only say that it finds no folder of the preset's name.
expect_new_cmake() {
  local needed=$(sed -n '1s/[^0-9.]//gp' CMakeLists.txt) found=$(cmake --version | sed -n '1s/[^0-9.]//gp')
  printf '%s\n' "$needed" "$found" | sort -Vc 2>/dev/null || {
    say "The game needs CMake $needed or newer, as Debian 12 has it. Here it is ${found:-missing}."
    return 1
  }
}

# build PRESET [TARGET]: an unchanged program takes no time.
build() (
  local folder=build/$1
  mkdir -p "$folder" 2>/dev/null && [ -w "$folder" ] || {
    say "Nothing can be built here, since you can't write in $PWD/$folder. Copy the checkout to a folder of your own."
    return 1
  }
  # What root builds in somebody's checkout is his, or he could not build there again.
  [ -O . ] || trap 'chown -R --reference=. build/ 2>/dev/null || true' EXIT
  # Two can't build in one folder at once: the second one waits, and finds most of it done.
  exec {turn}>"$folder/turn"
  # Without flock, or where files can't be locked, it builds all the same.
  flock -n "$turn" || [ $? != 1 ] || { say "Something else is building here: waiting for it." && flock "$turn"; }
  # What was built just before a power cut or a reset can be left empty, and would count as built.
  local lost=$(find "$folder" -type f -empty ! -name turn -print -delete)
  # A folder that lost such files, was moved, or configured by older presets, starts anew.
  if [ "$lost" ] || ! grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" ||
    [ CMakePresets.json -nt "$folder/build.ninja" ]; then
    expect_new_cmake || return
    quietly cmake --fresh --preset "$1"
  fi
  quietly cmake --build "$folder" --target build.ninja  # CMake has much to say when sources came or went
  # As many compilers as there are cores and memory for: each takes up to half a gigabyte.
  local jobs=$(awk -v most=$(($(nproc) + 2)) '/^MemAvailable/ { room = int($2 / 500000)
    print room < 1 ? 1 : room < most ? room : most }' /proc/meminfo)
  NINJA_STATUS=$'\1building %f of %t\1' cmake --build "$folder" --parallel "$jobs" --target "${2:-all}" 2>&1 | follow_ninja
)
