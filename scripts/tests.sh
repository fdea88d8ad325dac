# The steps of ./test. Written for bash 3.2, which macOS ships.

# test_names PROJECT: the full name of every test method, read from the sources, of every journey and of every piece of the gallery.
test_names() {
  find "tests/$1" -name bin -prune -o -name obj -prune -o -name '*.cs' -exec awk '
    /^namespace / { space = $2; sub(/;/, "", space) }
    /^public .*class / { class = $0; sub(/.*class /, "", class); sub(/[^A-Za-z0-9_].*/, "", class) }
    /\[(Fact|Theory)/ { marked = 1 }
    marked && /public .*\(/ { sub(/.*public /, ""); sub(/\(.*/, ""); print space "." class "." $NF; marked = 0 }' {} +
  [ ! -d "tests/$1/Gallery" ] || grep -ohE '\["[a-z0-9-]+"\] =' "tests/$1"/Gallery/*.cs
  find "tests/$1" -maxdepth 1 -name '*.txt' | sed 's|.*/\(.*\)\.txt|OVMod.Tests.Journeys.JourneyTests.The_journey_can_be_played(journey: "\1")|'
}

# projects_matching WORD PROJECT...: the projects that have a test whose name holds the word.
projects_matching() {
  local word=$1 project
  shift
  for project; do
    if test_names "$project" | grep -iF -- "$word" >/dev/null; then echo "$project"; fi
  done
}

# write_solution_filter FILE PROJECT...: lets one build make just these test projects.
write_solution_filter() {
  local file=$1 list="" project
  shift
  for project; do list="$list${list:+, }\"tests/$project/OVMod.Tests.$project.csproj\""; done
  echo "{ \"solution\": { \"path\": \"../OVMod.slnx\", \"projects\": [$list] } }" >"$file"
}

# run_tests PROJECT NUMBER: one process with a temporary folder of its own. The processes of a project share its tests
# as they go (see SharedRunFramework). Once one has reached the end, every test is claimed and no further one starts.
run_tests() {
  local claims=$scratch/$1 temp=$scratch/$1-$2 log=$logs/$1-$2.log status=0
  [ ! -e "$claims/all" ] || return 0
  mkdir -p "$claims" "$temp"
  TMPDIR=$temp OVMOD_TEST_CLAIMS=$claims DOTNET_CLI_UI_LANGUAGE=en \
    dotnet test "tests/$1/bin/Release/net10.0/OVMod.Tests.$1.dll" --nologo --logger 'console;verbosity=normal' \
    ${word:+--filter "FullyQualifiedName~$word|(FullyQualifiedName~JourneyTests&DisplayName~$word)|(FullyQualifiedName~GalleryTests&DisplayName~$word)"} >"$log" 2>&1 || status=$?
  if [ "$status" != 0 ] && { grep -q '^Test Run Aborted' "$log" || ! grep -q '^Test Run Failed' "$log" || ! grep -q '^  Failed OVMod' "$log"; }; then
    local last
    last=$(grep -vE '^  Passed |^ +at |^$' "$log" | tail -n 20)
    printf '\n  Crashed OVMod.Tests.%s, whose last test was %s (%s)\n%s\n' "$1" "$(cat "$temp/last-test" 2>/dev/null || echo none)" "$log" "$(echo "$last" | sed 's/^/    /')" >>"$log"
  else
    touch "$claims/all"
  fi
}

# print_failures LOG: each failed test with its message and our own part of its stack, cut to a readable length. What the game
# logs meanwhile stays in LOG: most tests provoke errors. Only an exception in a handler of the server is shown.
print_failures() {
  awk -v file="$1" '
    /^[0-9:.]+ ! (POST|PUT|DELETE) / { fault = $0 "\n" }
    /^  Passed / { fault = "" }
    /^  (Failed|Crashed) OVMod/ { shown = 1; lines = 0; printf "\n%s", fault; fault = "" }
    /^  Passed |^\[xUnit|^Test Run |^Total tests/ { shown = 0 }
    !shown || /^ +at (System|Xunit|Invoke)/ || /^$/ || /^[0-9:.]+ [-?!] / { next }
    ++lines <= 60 { print }
    lines == 61 { print "  ... more in " file }' "$1"
}
