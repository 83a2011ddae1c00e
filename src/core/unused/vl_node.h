// Node, sprite and label components for scenes built in code rather than from templates. The transform is on `node`.
#pragma once
#include <map>
#include <set>

#include "core/singleton.h"
#include "engine/graphics/image.h"
#include "engine/text/text.h"

class VLNode : public Component {
public:
    static Ref<VLNode> Create(std::string name = "");  // as a child of the scene's root
    bool IsHidden() const { return !node->IsActive(); }
    void SetSortingOrder(DrawLayer layer, int order);  // draw order of its whole subtree

    Size contentSize;
};

class VLSprite final : public VLNode {
public:
    static Ref<VLSprite> CreateWithAtlasName(const std::string& atlasName, std::string name = "");
    void InitWithAtlasName(const std::string& atlasName);
    Ref<Sprite> SpriteRenderer();
    void SetSprite(const Picture& picture);
    void SetAtlasName(const std::string& atlasName);  // an unknown one changes nothing
    bool FlipX() const { return node->Scale().x < 0; }
    bool FlipY() const { return node->Scale().y < 0; }
    void SetFlip(bool x, bool y);
};

class VLTextMesh final : public VLNode {
public:
    // `fontName`: the code of the language whose fonts it uses; empty for the game's.
    static Ref<VLTextMesh> CreateWithSystemFont(std::string text, std::string fontName, float fontSize,
                                                std::string name = "");
    void InitWithSystemFont(std::string text, std::string fontName, float fontSize);
    Ref<Text> TextMesh();  // has its text, colour and alignment
};

// Cache of pictures by file name, filled from asset folders.
class VLSpriteAtlasCache : public Singleton<VLSpriteAtlasCache> {
public:
    void AddSpriteAtlasWithFile(const std::string& folder);  // once per folder; replaces pictures of the same name
    Picture GetSpriteAtlasByName(const std::string& name) const;

private:
    std::set<std::string> _spriteAtlasFiles;
    std::map<std::string, Picture> _spriteAtlas;
};
