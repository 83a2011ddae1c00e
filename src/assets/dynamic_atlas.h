// Runtime atlases: pictures that code chooses are packed into a few textures and reference-counted.
//     icon->SetPicture(DynamicAtlasMgr::Instance().PropsAtlas().TryGetSingleSprite("Props/item_2"));
// Pictures are identified by their full key. Callbacks run synchronously; the pixels load in the background.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>

#include "core/singleton.h"
#include "engine/graphics/picture.h"

enum class DynamicAtlasType { None, Common, View, Props, Avatar, Room1, Room2, Shop, LevelReday };
inline std::array<std::string_view, 9> NamesOf(DynamicAtlasType) {
    return {"None", "Common", "View", "Props", "Avatar", "Room1", "Room2", "Shop", "LevelReday"};
}
enum class DynamicAtlasGroup { Size_256 = 256, Size_512 = 512, Size_1024 = 1024, Size_2048 = 2048, Size_4096 = 4096 };

struct SaveTextureData {
    int TexIndex = -1;  // the page; -1 also for a picture that stays on its baked page
    int ReferenceCount = 0;
    float Scale = 1;  // at which it is decoded
    Box Rect;         // in the page, in pixels
    Picture Sprite;   // null after a failed request
};
using OnCallBackTexRect = Delegate<void(const std::string& name, SaveTextureData& data)>;

class DynamicAtlas : public Object {
public:
    DynamicAtlas(int width, int height, std::string name, bool mipmaps = true);
    ~DynamicAtlas() override;

    // Each adds a reference, which RemoveTexture releases. Without a callback, only a new picture gets one.
    void GetTexture(std::string_view key, const OnCallBackTexRect& callback = {});
    void GetTextureScale(std::string_view key, float scale, const OnCallBackTexRect& callback = {});
    void GetTeture(std::string_view key, const OnCallBackTexRect& callback);  // warns if it wasn't placed before
    // Half as large on low-end devices, and not shown before ApplyTexture.
    void SetTexture(std::string_view key, const OnCallBackTexRect& callback = {});
    void RemoveTexture(std::string_view key, bool clearRange);  // without clearRange its area isn't used again

    // Shared sprites with their own reference count. The last ReleaseSprite removes the picture and returns true.
    Picture TryGetSingleSprite(std::string_view key);  // null if there is no such picture
    Picture GetSingleSprite(std::string_view key);     // null unless it has been created
    Picture CreateSprite(std::string_view key);
    bool ReleaseSprite(std::string_view key);

    void Clear();
    void ResetAtlas(bool clearColor);  // frees all areas; call it when no picture is placed
    void ApplyTexture();
    const SaveTextureData* Find(std::string_view key) const;
    const TextureAtlas& Pages() const { return *_pages; }

private:
    friend class DynamicAtlasMgr;
    using Placements = std::map<std::string, SaveTextureData, std::less<>>;
    struct WebpSpriteInfo {
        int RefCount = 0;
        Picture Sprite;
    };
    void Request(std::string_view key, float scale, bool isApply, const OnCallBackTexRect& callback);
    void OnRenderTexture(const std::string& name, float scale, bool isApply, const OnCallBackTexRect& callback);

    std::unique_ptr<TextureAtlas> _pages;
    Placements _usingTexture;
    std::map<std::string, WebpSpriteInfo, std::less<>> _atlasSprites;
};

class DynamicAtlasMgr : public Singleton<DynamicAtlasMgr> {
public:
    DynamicAtlas& GetDynamicAtlasByType(DynamicAtlasType type);
    DynamicAtlas& GetDynamicAtlas(DynamicAtlasGroup group);  // unnamed and square
    DynamicAtlas& CommonAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::Common); }
    DynamicAtlas& ViewAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::View); }
    DynamicAtlas& PropsAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::Props); }
    DynamicAtlas& AvatarAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::Avatar); }
    DynamicAtlas& RoomAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::Room1); }
    DynamicAtlas& Room2Atlas() { return GetDynamicAtlasByType(DynamicAtlasType::Room2); }
    DynamicAtlas& ShopAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::Shop); }
    DynamicAtlas& LevelAtlas() { return GetDynamicAtlasByType(DynamicAtlasType::LevelReday); }

    void ApplyRoomAtlas();

    // Defers the uploads of changed pages until AppleChangeAtlas or the next frame.
    void StartDelayApple();
    void AppleChangeAtlas();
    bool DelayApply() const { return _delayApply; }

    // Not called by the game
    void ResetRoomAtlas();
    void ClearAllCache() { _saveTextureDataList.clear(); }

private:
    friend class DynamicAtlas;
    // Placement records are pooled as nodes of the atlases' maps.
    using Record = DynamicAtlas::Placements::node_type;
    Record AllocateSaveTextureData();
    void ReleaseSaveTextureData(Record record);

    std::vector<Record> _saveTextureDataList;
    std::map<DynamicAtlasType, DynamicAtlas> _named;
    std::map<DynamicAtlasGroup, DynamicAtlas> _dynamicAtlasMap;
    std::vector<std::pair<Ref<DynamicAtlas>, size_t>> _changeDataList;  // pages
    bool _delayApply = false;
};
