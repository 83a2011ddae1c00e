// A test with shipped files of its own, beside the game's fonts and pictures. Templates stay known, so every test takes
// keys of its own for them.
#pragma once
#include <filesystem>
#include <fstream>

#include "support/scene_test.h"
#include "support/temp_folder.h"

class AssetTest : public SceneTest {
protected:
    AssetTest() {
        const std::filesystem::path shipped = std::exchange(ProgramFolders().assets, _folder / "assets");
        std::filesystem::create_directory(ProgramFolders().assets);
        for (const char* name : {"fonts", "pages", "pictures.txt"}) {
            std::filesystem::create_symlink(shipped / name, _folder.path / "assets" / name);
        }
    }
    static void WriteAsset(const std::string& key, std::string_view text) {
        const std::filesystem::path path = ProgramFolders().assets + "/" + key;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }

private:
    TempFolder _folder;
};
