// A test with shipped files of its own. Templates stay known, so every test takes keys of its own for them.
#pragma once
#include <filesystem>
#include <fstream>

#include "support/scene_test.h"
#include "support/temp_folder.h"

class AssetTest : public SceneTest {
protected:
    AssetTest() { ProgramFolders().assets = _folder / "assets"; }
    static void WriteAsset(const std::string& key, std::string_view text) {
        const std::filesystem::path path = ProgramFolders().assets + "/" + key;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

private:
    TempFolder _folder;
};
