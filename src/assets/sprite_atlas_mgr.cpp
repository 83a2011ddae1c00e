#include "assets/sprite_atlas_mgr.h"

#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "core/log_help.h"
#include "core/singleton.h"
#include "engine/platform/files.h"

namespace {

struct Atlases : Singleton<Atlases> {
    std::map<std::string, std::vector<std::string>, std::less<>> folders;  // of each

    Atlases() {
        std::istringstream lines(ReadAsset("atlases.txt").value_or(""));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string name, folder;
            if (!(words >> name) || name[0] == '#') continue;
            std::vector<std::string>& known = folders[name];
            while (words >> folder) known.push_back(folder + "/");
        }
    }
};

}  // namespace

Picture SpriteAtlasMgr::GetSprite(std::string_view atlas, std::string_view name) {
    const auto& folders = Atlases::Instance().folders;
    const auto found = folders.find(atlas);
    if (found == folders.end()) {
        LogHelp::LogError(LogLabel::System, "there is no atlas \"{}\"", atlas);
        return {};
    }
    for (const std::string& folder : found->second) {
        const std::string key = folder + std::string(name);
        if (Picture::Exists(key)) return key;
    }
    return {};
}
