#include "assets/sprite_atlas_mgr.h"

#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "assets/webp_image.h"
#include "core/device.h"
#include "core/log_help.h"
#include "core/singleton.h"
#include "engine/io/files.h"

namespace {

constexpr float LargestSprite = 512;

struct Atlas {
    std::vector<std::string> folders;
    bool isCached = false;

    std::vector<Picture> Sprites() const {
        std::vector<Picture> sprites;
        for (const std::string& folder : folders)
            std::ranges::move(Pictures::InFolder(folder), std::back_inserter(sprites));
        return sprites;
    }
};

struct Atlases : Singleton<Atlases> {
    std::map<std::string, Atlas, std::less<>> byName;

    Atlases() {
        std::istringstream lines(ReadAsset("atlases.txt").value_or(""));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string name, folder;
            if (!(words >> name) || name[0] == '#') continue;
            Atlas& atlas = byName[name];
            while (words >> folder) atlas.folders.push_back(folder);
        }
    }
};

Atlas* Find(std::string_view name) {
    auto& byName = Atlases::Instance().byName;
    const auto found = byName.find(name);
    if (found != byName.end()) return &found->second;
    LogHelp::LogError(LogLabel::System, "there is no atlas \"{}\"", name);
    return nullptr;
}

}  // namespace

std::string SpriteAtlasMgr::GetAtlasName(std::string_view name) {
    return std::string(name) + (Device::ISLow() ? "Low" : "");
}

Picture SpriteAtlasMgr::GetSprite(std::string_view atlasName, std::string_view name) {
    Atlas* atlas = Find(atlasName);
    if (!atlas) return {};
    if (!std::exchange(atlas->isCached, true)) {
        LogHelp::LogWarning(LogLabel::System, "LoadSprite WaitForCompletion!!!!{}", GetAtlasName(atlasName));
    }
    for (const std::string& folder : atlas->folders) {
        const std::string key = folder + "/" + std::string(name);
        if (Picture::Exists(key)) return key;
    }
    return {};
}

Routine SpriteAtlasMgr::LoadAtlasByName(std::string name) {
    Atlas* atlas = Find(name);
    if (!atlas || atlas->isCached) co_return;
    std::vector<Picture> sprites = atlas->Sprites();
    std::erase_if(sprites, [](const Picture& sprite) {
        return std::max(sprite.GetSize().width, sprite.GetSize().height) > LargestSprite;
    });
    co_await WaitUntilDecoded(sprites);
    if (std::exchange(atlas->isCached, true)) LogHelp::LogWarning(LogLabel::System, "CacheSpriteAtlas fail ->{}", name);
}

void SpriteAtlasMgr::ReleaseAtlas(std::string_view name) {
    Atlas* atlas = Find(name);
    if (!atlas) return;
    atlas->isCached = false;
    for (const Picture& sprite : atlas->Sprites()) sprite.Unload();
}

bool SpriteAtlasMgr::IsStoreInDic(std::string_view name) {
    const Atlas* atlas = Find(name);
    return atlas && atlas->isCached;
}

void SpriteAtlasMgr::Dump() {
    for (const auto& [name, atlas] : Atlases::Instance().byName) {
        if (atlas.isCached) LogHelp::LogDebug(LogLabel::System, "SpriteAtlas {}", name);
    }
}
