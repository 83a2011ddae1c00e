// Fixture with a temporary assets folder that links to the game's fonts and atlas pages. Templates stay cached across
// tests, so each test needs unique template keys.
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
