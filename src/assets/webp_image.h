// Large pictures that take memory only while they are shown.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "engine/graphics/image.h"

// Counts the holders of each picture and unloads it after the last.
class WebpTexturesPool : public Singleton<WebpTexturesPool> {
public:
    Picture GetTexture(const std::string& key, bool isRelease);  // isRelease false at the first call: it stays for good
    bool ReleaseTexture(const std::string& key);                 // true: that was the last holder

private:
    struct WebpTexturesInfo {
        int RefCount = 0;
        PictureHold Texture;
    };
    std::map<std::string, WebpTexturesInfo> _texturesPool;
};

// Gives the image on a node other 9-slice borders than those of its picture, and another pivot. Null changes nothing.
void SetSpriteShape(Node& node, const std::optional<Insets>& border, const std::optional<Point>& pivot);
// An editing aid: shows `file` outside any pool or atlas. Without a file it takes the borders of the shown picture.
void ShowForEditing(Node& node, const Picture& file, std::optional<Insets>& border);

// Beside an Image or Sprite: its picture is loaded when the node becomes active, not with the template, and unloaded
// when it becomes inactive.
class WebpImage final : public Component, public PictureLoader {
public:
    struct Fields {
        bool IsRelease = true;
        std::string TextureFile;  // for an image without a picture: shown at the start, by WebpAsyncLoader if it has it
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

// Beside a Sprite: shows another picture of the same size in the place of the template's.
class WebpSkinRenderer final : public Component {
public:
    struct Fields {
        Picture WebpFile;
    } fields;
    void OnStart() override;
};

Routine WaitUntilDecoded(std::vector<Picture> pictures);  // loads them side by side

// Pictures that stay loaded until they are released.
class WebpGroup {
public:
    Routine WaitLoadGroup(std::vector<std::string> keys);  // ends when all of them are decoded
    Picture LoadAssetSyn(const std::string& key);
    bool IsReady(const std::string& key) const { return _sprites.contains(key); }
    void Release(const std::string& key) { _sprites.erase(key); }

private:
    std::map<std::string, PictureHold> _sprites;
};
