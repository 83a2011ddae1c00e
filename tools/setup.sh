# What ./play, ./test and ./drive share: installs what is missing, builds and bakes. Source it from the project's root.

# What must be there, and the Debian package that brings it: a command, a file (with a slash, * allowed), or a library
# that pkg-config knows (with a colon).
NEEDED='
g++             g++
cmake           cmake
ninja           ninja-build
mold            mold
ccache          ccache
pkg-config      pkg-config
node            nodejs
npm             npm
python3         python3
rsvg-convert    librsvg2-bin
cwebp           webp
convert         imagemagick
fluidsynth      fluidsynth
sox             sox
/usr/lib/*/sox/libsox_fmt_vorbis.so                     libsox-fmt-base
/usr/share/sounds/sf3/FluidR3Mono_GM.sf3                fluidr3mono-gm-soundfont
/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc     fonts-noto-cjk
/usr/lib/*/dri/swrast_dri.so                            libgl1-mesa-dri
/usr/lib/*/libEGL_mesa.so.0                             libegl-mesa0
lib:sdl2          libsdl2-dev
lib:SDL2_mixer    libsdl2-mixer-dev
lib:glesv2        libgles-dev
lib:freetype2     libfreetype-dev
lib:harfbuzz      libharfbuzz-dev
lib:libwebp       libwebp-dev
lib:libpng        libpng-dev
lib:pugixml       libpugixml-dev
lib:libcurl       libcurl4-openssl-dev
lib:fmt           libfmt-dev
/usr/include/box2d/box2d.h              libbox2d-dev
/usr/include/nlohmann/json.hpp          nlohmann-json3-dev
/usr/include/gtest/gtest.h              libgtest-dev
/usr/include/benchmark/benchmark.h      libbenchmark-dev
'

say() { printf '\033[1m== %s\033[0m\n' "$*"; }

isThere() {
    case $1 in
        lib:*) command -v pkg-config > /dev/null && pkg-config --exists "${1#lib:}" ;;
        */*) compgen -G "$1" > /dev/null ;;
        *) command -v "$1" > /dev/null ;;
    esac
}

installMissing() {
    local thing package missing=() asRoot=()
    while read -r thing package; do
        [ -z "$thing" ] || isThere "$thing" || missing+=("$package")
    done <<< "$NEEDED"
    [ ${#missing[@]} -gt 0 ] || return 0
    say "installing ${missing[*]}"
    [ "$(id -u)" = 0 ] || asRoot=(sudo)
    "${asRoot[@]}" apt-get update -q
    "${asRoot[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "${missing[@]}"
}

# buildIn FOLDER [CMAKE OPTION...] [TARGET...]
buildIn() {
    local folder=$1 options=() quiet=()
    shift
    while [[ ${1-} = -D* ]]; do options+=("$1"); shift; done
    [ -t 1 ] || quiet=(--quiet)
    [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja "${options[@]}" > /dev/null
    ninja -C "$folder" "${quiet[@]}" "$@"
}

# The programs in build/ and the baked content beside them
build() {
    installMissing
    [ -f build/build.ninja ] || say 'building: some minutes the first time'
    buildIn build
}
