// Points the assets folder at the game's baked assets while it exists.
#pragma once
#include "engine/io/files.h"
#include "engine/os/os.h"

class BakedAssets {
public:
    BakedAssets() { ProgramFolders().assets = Os::ProgramFolder() + "/assets"; }
    ~BakedAssets() { ProgramFolders() = _before; }

private:
    const Folders _before = ProgramFolders();
};
