#include "assets/dynamic_atlas.h"

#include <utility>

#include "core/device.h"
#include "core/log_help.h"
#include "engine/graphics/texture_atlas.h"
#include "engine/io/thread_pool.h"

namespace {

struct NamedAtlas {
    const char* name;
    int width, height;
    bool mipmaps = true;
};
// By DynamicAtlasType, from Common on. Rooms are drawn at their own size.
constexpr NamedAtlas NamedAtlases[] = {{"CommonAtlas", 1536, 1024},      {"ViewAtlas", 1536, 1024},
                                       {"PropsAtlas", 1024, 1024},       {"AvatrAtlas", 1024, 1024},
                                       {"RoomAtlas", 2048, 2048, false}, {"Room2Atlas", 2048, 2048, false},
                                       {"ShopAtlas", 2048, 1024},        {"LevelAtlas", 1024, 1024}};
constexpr DynamicAtlasType RoomAtlases[] = {DynamicAtlasType::Room1, DynamicAtlasType::Room2};

std::string_view NameOf(std::string_view key) {
    if (key.ends_with(".bytes")) key.remove_suffix(6);
    return key;
}

float SpriteScale() {
    return Device::ISLow() ? 0.5f : 1;
}

void Fail(const std::string& name, const OnCallBackTexRect& callback) {
    SaveTextureData zero;
    callback(name, zero);
}

}  // namespace

DynamicAtlas::DynamicAtlas(int width, int height, std::string name, bool mipmaps)
    : _pages(std::make_unique<TextureAtlas>(TextureAtlas::Options{std::move(name), width, height, mipmaps})) {}

DynamicAtlas::~DynamicAtlas() {
    for (const auto& [name, data] : _usingTexture) data.Sprite.LeaveAtlas();
}

// --- Placements

void DynamicAtlas::GetTexture(std::string_view key, const OnCallBackTexRect& callback) {
    Request(key, 1, true, callback);
}

void DynamicAtlas::GetTextureScale(std::string_view key, float scale, const OnCallBackTexRect& callback) {
    Request(key, scale, true, callback);
}

void DynamicAtlas::GetTeture(std::string_view key, const OnCallBackTexRect& callback) {
    if (!Find(key)) LogWarning("LoadAssetAsync Syn : {}", key);
    Request(key, SpriteScale(), true, callback);  // a room's pieces fit a low-end page only at half their size
}

void DynamicAtlas::SetTexture(std::string_view key, const OnCallBackTexRect& callback) {
    const Size size = Picture::Exists(key) ? Picture(key).GetSize() : Size();
    const TextureAtlas::Options& page = _pages->GetOptions();
    const float scale = SpriteScale();
    if (size == Size() || size.width * scale > float(page.width) || size.height * scale > float(page.height)) {
        return Fail("", callback);
    }
    Request(key, scale, false, callback);
}

void DynamicAtlas::Request(std::string_view key, float scale, bool isApply, const OnCallBackTexRect& callback) {
    const std::string name(NameOf(key));
    const auto placed = _usingTexture.find(name);
    if (placed == _usingTexture.end()) return OnRenderTexture(name, scale, isApply, callback);
    if (!callback) return;
    placed->second.ReferenceCount++;
    callback(name, placed->second);
}

void DynamicAtlas::OnRenderTexture(const std::string& name, float scale, bool isApply,
                                   const OnCallBackTexRect& callback) {
    if (!Picture::Exists(name)) return Fail(name, callback);
    const Picture picture = Picture(name).PlaceOn(*_pages, scale);
    if (!picture) return LogError("No Area for {}", name);
    DynamicAtlasMgr& manager = DynamicAtlasMgr::Instance();
    DynamicAtlasMgr::Record record = manager.AllocateSaveTextureData();
    record.key() = name;
    record.mapped() = {.ReferenceCount = 1, .Sprite = picture};
    SaveTextureData& data = _usingTexture.insert(std::move(record)).position->second;
    if (const AtlasSlot* slot = picture.Slot()) {
        data.TexIndex = int(slot->page);
        data.Scale = float(slot->width) / picture.GetSize().width;
        data.Rect = {float(slot->area.x + TextureAtlas::Edge), float(slot->area.y + TextureAtlas::Edge),
                     float(slot->width), float(slot->height)};
        if (manager.DelayApply()) manager._changeDataList.emplace_back(this, slot->page);
        if (isApply && !manager.DelayApply()) {
            _pages->ApplyTexture(slot->page);
        } else {
            _pages->HoldBack(slot->page);
        }
    }
    picture.Prepare();
    callback(name, data);
}

void DynamicAtlas::RemoveTexture(std::string_view key, bool clearRange) {
    const auto placed = _usingTexture.find(NameOf(key));
    if (placed != _usingTexture.end() && --placed->second.ReferenceCount <= 0) {
        const Picture& picture = placed->second.Sprite;
        if (clearRange && picture.Slot()) _pages->RemoveTexture(*picture.Slot());
        DynamicAtlasMgr::Instance().ReleaseSaveTextureData(_usingTexture.extract(placed));
    }
    if (_usingTexture.empty()) ResetAtlas(false);
}

void DynamicAtlas::Clear() {
    while (!_usingTexture.empty()) {
        DynamicAtlasMgr::Instance().ReleaseSaveTextureData(_usingTexture.extract(_usingTexture.begin()));
    }
    ResetAtlas(true);
}

void DynamicAtlas::ResetAtlas(bool clearColor) {
    _pages->Reset(clearColor);
}

void DynamicAtlas::ApplyTexture() {
    for (size_t page = 0; page < _pages->PageCount(); page++) _pages->ApplyTexture(page);
}

const SaveTextureData* DynamicAtlas::Find(std::string_view key) const {
    const auto placed = _usingTexture.find(NameOf(key));
    return placed == _usingTexture.end() ? nullptr : &placed->second;
}

// --- Sprites

Picture DynamicAtlas::GetSingleSprite(std::string_view key) {
    if (key.empty()) LogHelp::LogError(LogLabel::System, "GetSingleSprite not textAsset");
    const auto known = _atlasSprites.find(NameOf(key));
    if (known == _atlasSprites.end()) return {};
    known->second.RefCount++;
    return known->second.Sprite;
}

Picture DynamicAtlas::CreateSprite(std::string_view key) {
    const std::string name(NameOf(key));
    if (_atlasSprites.contains(name)) {
        LogError("CreateSprite exist!!: {}", name);
        return {};
    }
    GetTextureScale(name, SpriteScale());
    const SaveTextureData* data = Find(name);
    if (!data) {
        LogError("TextureToSprite Fail: {}", name);
        return {};
    }
    _atlasSprites[name].Sprite = data->Sprite;
    return GetSingleSprite(name);
}

Picture DynamicAtlas::TryGetSingleSprite(std::string_view key) {
    if (!Picture::Exists(key)) {
        LogHelp::LogError(LogLabel::System, "TryGetSingleSprite not textAsset {}", key);
        return {};
    }
    const Picture known = GetSingleSprite(key);
    return known ? known : CreateSprite(key);
}

bool DynamicAtlas::ReleaseSprite(std::string_view key) {
    if (key.empty()) LogHelp::LogError(LogLabel::System, "ReleaseSprite name null");
    const auto known = _atlasSprites.find(NameOf(key));
    if (known == _atlasSprites.end() || --known->second.RefCount > 0) return false;
    RemoveTexture(key, true);
    _atlasSprites.erase(known);
    return true;
}

// --- The manager

DynamicAtlas& DynamicAtlasMgr::GetDynamicAtlasByType(DynamicAtlasType type) {
    if (type < DynamicAtlasType::Common || type > DynamicAtlasType::LevelReday) type = DynamicAtlasType::Common;
    if (const auto known = _named.find(type); known != _named.end()) return known->second;
    const auto& [name, width, height, mipmaps] = NamedAtlases[int(type) - 1];
    const int divisor = Device::ISLow() ? 2 : 1;
    const std::string fullName = std::string(name) + (Device::ISLow() ? "Low" : "");
    return _named.try_emplace(type, width / divisor, height / divisor, fullName, mipmaps).first->second;
}

DynamicAtlas& DynamicAtlasMgr::GetDynamicAtlas(DynamicAtlasGroup group) {
    return _dynamicAtlasMap.try_emplace(group, int(group), int(group), "").first->second;
}

DynamicAtlasMgr::Record DynamicAtlasMgr::AllocateSaveTextureData() {
    if (_saveTextureDataList.empty()) return DynamicAtlas::Placements{{"", {}}}.extract("");
    Record record = std::move(_saveTextureDataList.back());
    _saveTextureDataList.pop_back();
    return record;
}

void DynamicAtlasMgr::ReleaseSaveTextureData(Record record) {
    std::exchange(record.mapped(), {}).Sprite.LeaveAtlas();
    _saveTextureDataList.push_back(std::move(record));
}

void DynamicAtlasMgr::ResetRoomAtlas() {
    for (DynamicAtlasType type : RoomAtlases) {
        if (_named.contains(type)) _named.at(type).Clear();
    }
}

void DynamicAtlasMgr::ApplyRoomAtlas() {
    for (DynamicAtlasType type : RoomAtlases) {
        if (_named.contains(type)) _named.at(type).ApplyTexture();
    }
}

void DynamicAtlasMgr::StartDelayApple() {
    _delayApply = true;
    // A popup that closes in the frame of its opening never asks for the upload.
    PostToMain([apply = Action(this, &DynamicAtlasMgr::AppleChangeAtlas)] { apply(); });
}

void DynamicAtlasMgr::AppleChangeAtlas() {
    for (const auto& [atlas, page] : std::exchange(_changeDataList, {})) {
        if (atlas) atlas->_pages->ApplyTexture(page);
    }
    _delayApply = false;
}
