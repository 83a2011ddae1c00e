// Points the assets folder at the game's baked assets while it exists.
#pragma once
#include <filesystem>

#include "engine/io/files.h"

class BakedAssets {
public:
    BakedAssets() {
        ProgramFolders().assets = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
    }
    ~BakedAssets() { ProgramFolders() = _before; }

private:
    const Folders _before = ProgramFolders();
};
