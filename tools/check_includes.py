"""Checks the layering of src/: a folder may only include itself and the folders listed before it, and only engine/os
calls the operating system."""
import pathlib
import re
import sys

# A sub-folder belongs to its parent's layer unless it is listed itself.
LAYERS = """
    engine/os engine/base engine/time engine/data engine/scene engine/io engine/graphics engine/text engine/physics
    engine/audio engine/platform engine/clips engine/ui engine/assets engine/particles
    core foundation inventory assets ui services rewards scenes board shooting balls level balls/views
    tutorial level_ui home shop events devtools
""".split()
# Headers that every platform has; those of the C++ standard have no ending.
PORTABLE = re.compile(
    r"\w+|(fmt|curl|webp|vorbis|stb|nlohmann|box2d|GLES2)/.+|(SDL|SDL_mixer|png|hb|hb-ot|ft2build)\.h|pugixml\.hpp"
)
SRC = pathlib.Path(__file__).resolve().parent.parent / "src"


def layer(path):
    """The index in LAYERS. Files directly in src/ are above all; None for a folder that isn't listed."""
    if "/" not in path:
        return len(LAYERS)
    folders = [folder for folder in LAYERS if path.startswith(folder + "/")]
    return LAYERS.index(max(folders, key=len)) if folders else None


def problems():
    for file in sorted([*SRC.rglob("*.h"), *SRC.rglob("*.cpp")]):
        path = file.relative_to(SRC).as_posix()
        own = layer(path)
        if own is None:
            yield f"src/{path}: its folder is missing from LAYERS in tools/check_includes.py"
            continue
        text = file.read_text(encoding="utf-8")
        for header in re.findall(r"^#include <(.+)>", text, re.M):
            if not PORTABLE.fullmatch(header) and not path.startswith("engine/os/"):
                yield f"src/{path} includes <{header}>: only src/engine/os may call the operating system"
        for included in re.findall(r'^#include "(.+)"', text, re.M):
            if (layer(included) or 0) > own:
                yield f"src/{path} includes {included} from a higher layer"


sys.exit("\n".join(problems()) or None)
