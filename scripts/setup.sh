# Shared by ./play and ./test: adds what a Linux system lacks, and builds when a source has changed.
# Written for bash 3.2, which macOS ships.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
export HOME=${HOME:-~} # where it is unset, the shell still knows it
PROGRAM="$PWD/src/Window/bin/Release/net10.0/ovmod"

say() { printf '\033[36m%s\033[0m\n' "$*"; }

# setup_dotnet: finds the SDK, or installs it where the system's own packages have it.
setup_dotnet() {
  find_dotnet && return
  if knows_package dotnet-sdk-10.0; then
    say "The .NET 10 SDK is missing; installing it from this system's packages"
    install_packages dotnet-sdk-10.0 && find_dotnet && return
  fi
  say "The .NET 10 SDK is missing; get it from your system's packages or from Microsoft's .NET page."
  exit 1
}

# knows_package NAME: true when apt has the package, or has no lists yet that could tell.
knows_package() {
  command -v apt-cache >/dev/null || return 1
  apt-cache show "$1" >/dev/null 2>&1 || [ -z "$(find /var/lib/apt/lists -name '*_Packages*' -print -quit 2>/dev/null)" ]
}

# Looks for the SDK, also in the user's home, and tells the built programs where its runtime lies.
find_dotnet() {
  local folder root
  for folder in "${DOTNET_ROOT:-}" "$(dirname "$(command -v dotnet || true)")" "$HOME/.dotnet" /usr/local/share/dotnet /usr/share/dotnet /usr/lib/dotnet; do
    [ -n "$folder" ] && [ -x "$folder/dotnet" ] || continue
    root=$("$folder/dotnet" --list-sdks 2>/dev/null | sed -n 's|^[1-9][0-9]\.[^ ]* \[\(.*\)/sdk\]$|\1|p' | tail -n 1)
    [ -n "$root" ] || continue
    export DOTNET_ROOT=$root PATH=$root:$PATH
    return 0
  done
  return 1
}

# Asks the system for a font with the letter 한. The game itself takes any such font.
has_hangul_font() {
  if command -v fc-list >/dev/null; then
    [ -n "$(fc-list ":charset=d55c" file)" ]
  else
    [ -n "$(find /usr/share/fonts /usr/local/share/fonts "$HOME/.local/share/fonts" "$HOME/.fonts" \
      \( -iname '*CJK*' -o -iname '*KR*' -o -iname 'Nanum*' \) -print -quit 2>/dev/null)" ]
  fi
}

# setup_system NEED...: installs what is missing for "window", "korean", "screen" (a virtual one) and "desktop" (the window's
# tests). Where that cannot be done it names the packages once and goes on.
setup_system() {
  setup_dotnet
  [ "$(uname)" = Linux ] || return 0
  local packages="" reasons="" libraries need
  # An ordinary user's PATH lacks ldconfig. Without its list no library counts as missing.
  libraries=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p 2>/dev/null || true)
  lacks() { packages="$packages $1" reasons=$reasons$(printf '\n  %-16s %s' "$1" "$2"); }
  library() { [ -z "$libraries" ] || [[ $libraries == *"$1"* ]] || lacks "$2" "$3 ($1)"; }
  tool() { command -v "$1" >/dev/null || lacks "$2" "$3"; }

  library libicuuc.so libicu-dev "number and date formats"
  for need; do
    case $need in
      window)
        library libGL.so.1 libgl1 "OpenGL"
        library libX11.so.6 libx11-6 "the window"
        library libXrandr.so.2 libxrandr2 "the monitor's size"
        library libXcursor.so.1 libxcursor1 "the mouse pointer"
        [[ $libraries == *libasound.so.2* ]] || library libpulse.so.0 libpulse0 "sound"
        ;;
      korean) has_hangul_font || lacks fonts-noto-cjk "Korean letters (Noto Sans CJK or any other font with Hangul)" ;;
      screen)
        tool Xvfb xvfb "a virtual screen"
        tool xauth xauth "access to the virtual screen"
        ;;
      desktop)
        tool openbox openbox "a window manager for the virtual screen"
        tool mutter mutter "GNOME's window manager"
        tool xdotool xdotool "mouse and key events"
        tool wmctrl wmctrl "closing the window"
        tool xclip xclip "filling the clipboard"
        tool setxkbmap x11-xkb-utils "another keyboard layout"
        ;;
    esac
  done
  local named=.build/named-packages
  [ -n "$packages" ] && [ "$packages" != "$(cat $named 2>/dev/null)" ] || return 0
  say "This system lacks (by Debian's package names):$reasons"
  install_packages $packages && return
  say "Install them with your system's package manager. Going on without them."
  { mkdir -p .build && echo "$packages" >$named; } 2>/dev/null || true
}

install_packages() {
  command -v apt-get >/dev/null || return 1
  local root=""
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || return 1
    say "Installing them needs root, so sudo may ask for your password."
    root=sudo
  fi
  $root sh -c 'apt-get update -qq; DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "$@"' sh "$@" >/dev/null
}

# build_quietly ARGUMENT...: runs dotnet, and prints only its errors, each once. On a terminal dots show that it goes on.
# Another build in this folder ends first, where the system can wait for it.
build_quietly() {
  local output status=0 dots="" begun=$SECONDS turn=""
  ! command -v flock >/dev/null || turn="flock -o .build/lock"
  [ ! -t 1 ] || { while sleep 3; do printf .; done & dots=$!; }
  output=$($turn dotnet "$@" -v:q -nologo -tl:off -clp:ErrorsOnly 2>&1) || status=$?
  if [ -n "$dots" ]; then
    kill "$dots"
    wait "$dots" 2>/dev/null || true
    [ $((SECONDS - begun)) -lt 3 ] || echo
  fi
  [ "$status" != 0 ] || return 0
  echo "$output" | sed -e 's/ \[[^]]*proj\]$//' -e 's/^EXEC : error : //' -e 's/^.*error NU1301: */The packages could not be fetched: /' -e 's/^.*proj([0-9,]*): error : //' -e "s|^$PWD/||" |
    awk '!/MSB3073|^ *$|^Time Elapsed|^ +[0-9]+ (Warning|Error)|^Build FAILED/ && !seen[$0]++'
  return 1
}

# is_stale STAMP PATH...: true when a file below the paths is newer than the stamp. MSBuild needs seconds to find that out.
is_stale() {
  local stamp=$1
  shift
  [ ! -e "$stamp" ] || [ -n "$(find "$@" -name bin -prune -o -name obj -prune -o -newer "$stamp" -print -quit)" ]
}

# setup_program: compiles the game and the content builder. The server carries some content inside.
setup_program() {
  local stamp=.build/program-built
  is_stale "$stamp" src/*/* content/server content/templates/system content/texts Directory.*.props || return 0
  [ -e "$stamp" ] && say "Compiling" || say "Fetching packages and compiling the game; the first time takes a minute or two"
  mkdir -p .build
  touch "$stamp.$$"
  build_quietly build src/Window -p:RunAnalyzers=false -p:BuildContent=false && mv "$stamp.$$" "$stamp"
}

# setup_content: the build's content step alone, with the content builder as it was compiled last.
setup_content() {
  local stamp=.build/content-built
  is_stale "$stamp" src/*/* content || return 0
  [ -e "$stamp" ] && say "Building the content" || say "Making models, pictures and music; the first time takes a minute or two"
  mkdir -p .build
  touch "$stamp.$$"
  build_quietly msbuild src/ContentBuilder -t:BuildContent && mv "$stamp.$$" "$stamp"
}
