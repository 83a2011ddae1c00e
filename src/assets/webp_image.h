// Large pictures that take memory only while they are shown.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "engine/graphics/image.h"

// Reference-counts pictures and unloads each after its last release.
class WebpTexturesPool : public Singleton<WebpTexturesPool> {
public:
    Picture GetTexture(const std::string& key, bool isRelease);  // isRelease false on the first call pins it
    bool ReleaseTexture(const std::string& key);                 // true if that was the last reference

private:
    struct WebpTexturesInfo {
        int RefCount = 0;
        PictureHold Texture;
    };
    std::map<std::string, WebpTexturesInfo> _texturesPool;
};

// Overrides the 9-slice borders of a node's image, and its pivot. Null changes nothing.
void SetSpriteShape(Node& node, const std::optional<Insets>& border, const std::optional<Point>& pivot);
// An editing aid: shows `file` outside any pool or atlas. Without a file it takes the borders of the shown picture.
void ShowForEditing(Node& node, const Picture& file, std::optional<Insets>& border);

// Loads the picture of its node's Image or Sprite on activation rather than with the template, and unloads it on
// deactivation.
class WebpImage final : public Component, public PictureLoader {
public:
    struct Fields {
        bool IsRelease = true;
        std::string TextureFile;  // shown at start if the image has no picture; may be preloaded by WebpAsyncLoader
        std::optional<Insets> border;
        std::optional<Point> pivot;
        float lowScale = 2.f / 3;  // on low-end devices
    } fields;

    void EditorSetSprite() { ShowForEditing(*node, fields.TextureFile, fields.border); }

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    Ref<WebpTexturesPool> _pool;
    std::string _held;
};

// Replaces the picture of its node's Sprite with another of the same size.
class WebpSkinRenderer final : public Component {
public:
    struct Fields {
        Picture WebpFile;
    } fields;
    void OnStart() override;
};

Routine WaitUntilDecoded(std::vector<Picture> pictures);  // loads them in parallel

// Pictures that stay loaded until they are released. Not used by the game.
class WebpGroup {
public:
    Routine WaitLoadGroup(std::vector<std::string> keys);  // ends when all of them are decoded
    Picture LoadAssetSyn(const std::string& key);
    bool IsReady(const std::string& key) const { return _sprites.contains(key); }
    void Release(const std::string& key) { _sprites.erase(key); }

private:
    std::map<std::string, PictureHold> _sprites;
};
