#include "core/unused/vl_node.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace {

template <class T>
Ref<T> Make(std::string name, const char* otherwise) {
    return Node::Make(name.empty() ? otherwise : std::move(name), World::Scene())->Add<T>();
}

template <class T>
Ref<T> GetOrAdd(Node& node) {
    const Ref<T> found = node.Get<T>();
    return found ? found : node.Add<T>();
}

}  // namespace

Ref<VLNode> VLNode::Create(std::string name) {
    return Make<VLNode>(std::move(name), "VLNode");
}

void VLNode::SetSortingOrder(DrawLayer layer, int order) {
    node->layer = layer;
    node->order = order;
}

Ref<VLSprite> VLSprite::CreateWithAtlasName(const std::string& atlasName, std::string name) {
    const Ref<VLSprite> sprite = Make<VLSprite>(std::move(name), "VLSprite");
    sprite->InitWithAtlasName(atlasName);
    return sprite;
}

void VLSprite::InitWithAtlasName(const std::string& atlasName) {
    SpriteRenderer()->fields.sliced = {};
    SetAtlasName(atlasName);
}

Ref<Sprite> VLSprite::SpriteRenderer() {
    return GetOrAdd<Sprite>(*node);
}

void VLSprite::SetSprite(const Picture& picture) {
    SpriteRenderer()->SetPicture(picture);
    const Size size = picture.GetSize();
    contentSize = {size.width * std::abs(node->Scale().x), size.height * std::abs(node->Scale().y)};
}

void VLSprite::SetAtlasName(const std::string& atlasName) {
    if (atlasName.empty()) return;
    if (const Picture picture = VLSpriteAtlasCache::Instance().GetSpriteAtlasByName(atlasName)) SetSprite(picture);
}

void VLSprite::SetFlip(bool x, bool y) {
    node->SetScale({std::copysign(node->Scale().x, x ? -1.f : 1.f), std::copysign(node->Scale().y, y ? -1.f : 1.f)});
}

Ref<VLTextMesh> VLTextMesh::CreateWithSystemFont(std::string text, std::string fontName, float fontSize,
                                                 std::string name) {
    const Ref<VLTextMesh> mesh = Make<VLTextMesh>(std::move(name), "VLTextMesh");
    mesh->InitWithSystemFont(std::move(text), std::move(fontName), fontSize);
    return mesh;
}

void VLTextMesh::InitWithSystemFont(std::string text, std::string fontName, float fontSize) {
    const Ref<Text> label = TextMesh();
    label->fields.align = Align::Middle;
    label->fields.font = std::move(fontName);
    label->fields.size = fontSize;
    label->SetText(std::move(text));
}

Ref<Text> VLTextMesh::TextMesh() {
    return GetOrAdd<Text>(*node);
}

void VLSpriteAtlasCache::AddSpriteAtlasWithFile(const std::string& folder) {
    if (folder.empty() || !_spriteAtlasFiles.insert(folder).second) return;
    for (const Picture& picture : Pictures::InFolder(folder)) {
        _spriteAtlas[picture.Key().substr(picture.Key().rfind('/') + 1)] = picture;
    }
}

Picture VLSpriteAtlasCache::GetSpriteAtlasByName(const std::string& name) const {
    const auto found = _spriteAtlas.find(name);
    if (found != _spriteAtlas.end()) return found->second;
    LogDebug("VLSpriteAtlasCache: SpriteAtlas {} isn't found", name);
    return {};
}
