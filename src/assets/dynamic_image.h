// Components that make their node's Image or Sprite draw from a runtime atlas.
#pragma once
#include <string>
#include <vector>

#include "assets/dynamic_atlas.h"
#include "engine/graphics/image.h"

// When a component releases its picture: on disable (None), on destroy, or never.
enum class TextureReleaseType { None, Destroy, NoRelease };
inline std::array<std::string_view, 3> NamesOf(TextureReleaseType) {
    return {"None", "Destroy", "NoRelease"};
}

// One picture, or one of several by index.
class DynamicWebpImage final : public Component, public PictureLoader {
public:
    struct Fields {
        std::vector<Picture> pictures;  // empty: the image's picture in the template
        int index = 0;
        DynamicAtlasType atlas = DynamicAtlasType::View;
        TextureReleaseType release = TextureReleaseType::None;
        float lowScale = 0.5f;  // on low-end devices
        std::optional<Insets> border;
        std::optional<Point> pivot;
    } fields;

    void SetSprite(int index = 0);
    Picture GetSpriteByIndex(int index) const;  // null unless it has been shown since the last RemoveImage
    Picture GetSpriteByName(std::string_view key) const;
    void RemoveImage(bool clearRange = true);
    void EditorSetSprite();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void OnDestroy() override;

    // Not called by the game
    void SetWebpFile(const Picture& picture) { fields.pictures = {picture}; }  // shown by the next SetSprite

private:
    void OnGetTextureCompleted(const std::string& name, SaveTextureData& data);
    Ref<DynamicAtlas> _atlas;
    std::vector<Picture> _sprites;
};

// A picture that code chooses by name and folder.
class DynamicStringImage final : public Component, public PictureLoader {
public:
    struct Fields {
        std::string assetName, groupName;
        DynamicAtlasType atlas = DynamicAtlasType::Common;
        TextureReleaseType release = TextureReleaseType::Destroy;
    } fields;

    // `atlasRelease` releases the previous picture from the atlas; `assetRelease` unloads its texture outside the
    // atlas. An unknown name logs an error and leaves the previous picture on screen.
    void SetSpriteByName(const std::string& assetName, const std::string& groupName, bool atlasRelease = true,
                         bool assetRelease = true);
    // Adds the component if the node lacks it.
    static void Show(Node& node, DynamicAtlasType atlas, std::string_view key);
    void SetAtlasType(DynamicAtlasType type) { fields.atlas = type; }
    std::string GetKey() const;
    void EditorSetSprite();  // an editing aid: shows its picture outside the atlas

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void CreateSprite();
    void DestoryImage();
    Ref<DynamicAtlas> _atlas;
    Picture _sprite;
};

// Binds an image to a sprite of an atlas, for as long as this object lives.
class DynamicImageSprite {
public:
    DynamicImageSprite(std::string spriteName, std::string group, DynamicAtlas& atlas, Ref<PictureComponent> image);
    DynamicImageSprite(DynamicImageSprite&& other) noexcept;
    ~DynamicImageSprite() { Release(); }

    void SetSprite();  // shows it again after Dispose
    void UpdateSprite(const std::string& newSpriteName);
    void Dispose();  // releases the sprite and clears the image
    std::string GetKey() const;

    // Not called by the game
    void ReleaseAsset();  // Dispose, and unloads the picture outside the atlas

private:
    void Release();
    std::string _spriteName, _group;
    Ref<DynamicAtlas> _atlas;
    Ref<PictureComponent> _image;
    Picture _sprite;
};

// A piece of a room. It never releases its picture: the room atlases are cleared as a whole.
class DynamicRoomRenderer final : public Component, public PictureLoader {
public:
    struct Fields {
        std::string TextureFile;  // empty: the picture that the sprite has in the template
        DynamicAtlasType AtlasType = DynamicAtlasType::Room1;
    } fields;

    const std::string& TextureFile();
    Picture CreateTexture();  // preloads its picture into the atlas; ApplyRoomAtlas uploads it

    void OnStart() override;
    void OnEnable() override;

    // Not called by the game
    void ClearSprite();  // it reloads at the next activation

private:
    void LoadSprite();
    bool _isInited = false;
};

// Pictures by key, in an unnamed atlas.
class DynamicImage final : public Component {
public:
    struct Fields {
        DynamicAtlasGroup AtlasGroup = DynamicAtlasGroup::Size_1024;
    } fields;

    void OnCreate() override;

    // Not called by the game
    void SetImage(const std::string& key);
    void RemoveImage(bool clearRange);

private:
    Ref<DynamicAtlas> _atlas;
    std::string _spriteName;
};

// The UV rectangle of the node's picture in its texture, for effects that work on that picture alone.
class AtlasUV final : public Component {
public:
    Region UVRect() const;  // changes when a page grows, so read it when drawing
};
