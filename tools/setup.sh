# Shared by ./play, ./test and ./drive: installs missing packages, builds and bakes. Source it from the project's root,
# with the caller's path in $script.

# Asked for help, each prints the comment at its top, without building anything.
if [[ " $* " = *' --help '* || " $* " = *' -h '* ]]; then
    sed -n '2,${/^#/!q; s/^# //p}' "$script"
    exit
fi

# Each line: a Debian package, then a probe that succeeds if it works. Being on the PATH is not enough.
NEEDED_TO_PLAY='
g++                       compilesCoroutines
cmake                     atLeast 3.25 cmake --version
ninja-build               atLeast 1.11 ninja --version
pkg-config                atLeast 0.29 pkg-config --version
nodejs                    atLeast 18.14 node --version
npm                       atLeast 7 npm --version
librsvg2-bin              atLeast 2.50 rsvg-convert --version
webp                      atLeast 1 cwebp -version
fluidsynth                atLeast 2 fluidsynth --version
sox                       atLeast 14 sox --version
libsox-fmt-base           sox -n -t vorbis /dev/null trim 0 0.01
fluidr3mono-gm-soundfont  test -f /usr/share/sounds/sf3/FluidR3Mono_GM.sf3
fonts-noto-cjk            test -f /usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc
libgl1-mesa-dri           compgen -G /usr/lib/*/dri/swrast_dri.so
libegl-mesa0              compgen -G /usr/lib/*/libEGL_mesa.so.0
libsdl2-dev               pkg-config --atleast-version 2.26 sdl2
libsdl2-mixer-dev         pkg-config --atleast-version 2.6 SDL2_mixer
libvorbis-dev             pkg-config --exists vorbisfile
libgles-dev               pkg-config --exists glesv2
libfreetype-dev           pkg-config --exists freetype2
libharfbuzz-dev           pkg-config --exists harfbuzz
libwebp-dev               pkg-config --exists libwebp
libpng-dev                pkg-config --exists libpng
libpugixml-dev            pkg-config --exists pugixml
libcurl4-openssl-dev      pkg-config --exists libcurl
libfmt-dev                pkg-config --atleast-version 9 fmt
libbox2d-dev              hasHeader box2d/b2_world.h
libstb-dev                hasHeader stb/stb_image_write.h
nlohmann-json3-dev        hasHeader nlohmann/json_fwd.hpp
'
NEEDED_TO_TEST='
python3                   atLeast 3.9 python3 --version
git                       atLeast 2 git --version
libgtest-dev              pkg-config --exists gtest
libbenchmark-dev          pkg-config --exists benchmark
'
# Installed along with missing packages, but never required
OPTIONAL='mold ccache'                           # speed up builds
OPTIONAL_TO_TEST='?exact-name(clang-format-14)'  # for the format check; a pattern, as newer releases lack this package

say() { printf '\033[1m== %s\033[0m\n' "$*"; }

# atLeast VERSION COMMAND...: succeeds if the first version number that the command prints is VERSION or later
atLeast() {
    [[ $("${@:2}") =~ [0-9]+(\.[0-9]+)+ ]] && printf '%s\n' "$1" "${BASH_REMATCH[0]}" | sort --check=quiet --version-sort
}
hasHeader() { g++ -E -x c++ - <<< "#include <$1>"; }
compilesCoroutines() {
    atLeast 12 g++ -dumpfullversion && g++ -std=c++20 -fsyntax-only -x c++ - <<< '#include <coroutine>
        std::suspend_always wait;'
}

# missingOf LIST: prints the lines of the list whose probe fails
missingOf() {
    local package probe
    while read -r package probe; do
        [ -z "$package" ] || (set -f && $probe) &> /dev/null < /dev/null || printf '%-26s%s\n' "$package" "$probe"
    done <<< "$1"
}

installMissing() {
    local missing packages asRoot=()
    missing=$(missingOf "$1")
    [ -n "$missing" ] || return 0
    packages=$(cut -d ' ' -f 1 <<< "$missing" | tr '\n' ' ')
    [ "$(id -u)" = 0 ] || asRoot=(sudo)
    { command -v apt-get && command -v "${asRoot[0]-env}"; } > /dev/null && say "installing $packages" &&
        "${asRoot[@]}" apt-get update -q &&
        "${asRoot[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
            $packages $OPTIONAL || {
        echo "Please install these Debian packages, or their equivalents, and try again: $packages" >&2
        exit 1
    }
    hash -r
    missing=$(missingOf "$1")
    [ -n "$missing" ] || return 0
    printf '%s\n' 'These are installed, but their probes fail. Does something else of that name come first on the PATH?' \
        "$missing" >&2
    exit 1
}

# build PRESET [TARGET...]: see CMakePresets.json
build() {
    local preset=$1 folder=build-$1 needed=$NEEDED_TO_PLAY quiet=() lock
    shift
    [ "$preset" != develop ] || folder=build
    [ "$preset" = play ] || needed+=$NEEDED_TO_TEST OPTIONAL+=" $OPTIONAL_TO_TEST"
    [ -t 1 ] || quiet=(--quiet)
    mkdir -p "$folder" 2> /dev/null && [ -w "$folder" ] || { echo "can't write to $PWD" >&2 && exit 1; }
    # One build at a time. Two would write the same precompiled header, and ccache would then give the broken one to
    # every later build, whose compilers take all memory.
    exec {lock}< .
    flock --nonblock $lock || { say "waiting for another build of this project" && flock $lock; } ||
        true # some network drives have no locks
    # The project was moved or copied: what CMake knows leads to the old place.
    if [ -e "$folder/CMakeCache.txt" ] &&
        ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$(pwd -P)" "$folder/CMakeCache.txt"; then
        rm -rf "$folder"/{set-up,CMakeCache.txt,CMakeFiles}
    fi
    # The probes take a second, so they run once for a build folder, and again when this file changes.
    if ! [ "$folder/set-up" -nt tools/setup.sh ]; then
        installMissing "$needed"
        say "building in $folder: some minutes the first time"
        cmake --preset "$preset" ${CI:+-DWERROR=ON} > /dev/null
        touch "$folder/set-up"
    fi
    ninja -C "$folder" "${quiet[@]}" "$@" || { rm "$folder/set-up" && false; }
    exec {lock}<&- # or the started program would keep the lock
}
