# Shared by ./play and ./test: installs system packages that are missing, builds program and content.
# Everything is skipped when it stands already, so that a second start is quick.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1
PROGRAM="$PWD/src/Window/bin/Release/net10.0/ovmod"
CONTENT="$PWD/.build/content"

say() { printf '\033[36m%s\033[0m\n' "$*"; }

setup_package() {
  command -v apt-get >/dev/null || { say "Please install: $*"; return 1; }
  local run=""
  [ "$(id -u)" = 0 ] || run=sudo
  say "Installing $*"
  $run apt-get install -y -qq "$@" >/dev/null 2>&1 || { $run apt-get update -qq && $run apt-get install -y -qq "$@" >/dev/null; }
}

# setup_system window|test: libraries that a fresh Debian lacks.
setup_system() {
  if ! command -v dotnet >/dev/null; then
    say "The .NET 10 SDK is missing; get it from your system's packages or from Microsoft's .NET page."
    exit 1
  fi
  [ "$(uname)" = Linux ] || return 0
  local missing=()
  has() { ldconfig -p 2>/dev/null | grep -q "$1"; }
  has libGL.so.1 || missing+=(libgl1)
  has libX11.so.6 || missing+=(libx11-6)
  has libXrandr.so.2 || missing+=(libxrandr2)
  has libXinerama.so.1 || missing+=(libxinerama1)
  has libXi.so.6 || missing+=(libxi6)
  has libXcursor.so.1 || missing+=(libxcursor1)
  has libasound.so.2 || missing+=(libasound2)
  compgen -G "/usr/lib/*/dri/*_dri.so" >/dev/null || compgen -G "/usr/lib/*/libgallium*" >/dev/null || missing+=(libgl1-mesa-dri)
  compgen -G "/usr/share/fonts/*/noto/NotoSansCJK*" >/dev/null || compgen -G "/usr/share/fonts/truetype/nanum/*" >/dev/null || missing+=(fonts-noto-cjk)
  [ "$1" = test ] && ! command -v xvfb-run >/dev/null && missing+=(xvfb xauth)
  [ ${#missing[@]} = 0 ] || setup_package "${missing[@]}"
}

# setup_build PROJECT: builds only when a source is newer than the last build. The server carries some content inside.
setup_build() {
  local stamp=.build/built-$(basename "$1")
  mkdir -p .build
  if [ ! -e "$stamp" ] || [ -n "$(find src content/server content/templates/system content/texts Directory.*.props -name bin -prune -o -name obj -prune -o -newer "$stamp" -type f -print -quit)" ]; then
    say "Building"
    touch "$stamp.new"
    dotnet build "$1" -c Release -v q --nologo -clp:ErrorsOnly -p:RunAnalyzers=false
    mv "$stamp.new" "$stamp"
  fi
}

setup_content() {
  local stamp=.build/content-built
  if [ ! -e "$stamp" ] || [ -n "$(find content src -name bin -prune -o -name obj -prune -o -newer "$stamp" -type f -print -quit)" ]; then
    say "Preparing the content (the first time takes a while)"
    setup_build src/ContentBuilder/OVMod.ContentBuilder.csproj
    touch "$stamp.new"
    dotnet src/ContentBuilder/bin/Release/net10.0/OVMod.ContentBuilder.dll "$CONTENT"
    mv "$stamp.new" "$stamp"
  fi
}
