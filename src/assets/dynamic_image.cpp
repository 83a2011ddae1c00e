#include "assets/dynamic_image.h"

#include <algorithm>
#include <utility>

#include "assets/webp_image.h"
#include "core/device.h"
#include "engine/base/log.h"
#include "engine/scene/registered.h"

namespace {

const Registered<DynamicWebpImage> DynamicWebpImageClass("DynamicWebpImage");
const Registered<DynamicStringImage> DynamicStringImageClass("DynamicStringImage");
const Registered<DynamicRoomRenderer> DynamicRoomRendererClass("DynamicRoomRenderer");
const Registered<DynamicImage> DynamicImageClass("DynamicImage");
const Registered<AtlasUV> AtlasUVClass("AtlasUV");

Picture Shown(const Component& component) {
    const Ref<PictureComponent> image = component.node->Get<PictureComponent>();
    return image ? image->fields.picture : Picture();
}

void SetNodePicture(const Component& component, const Picture& picture) {
    if (const Ref<PictureComponent> image = component.node->Get<PictureComponent>()) image->SetPicture(picture);
}

OnCallBackTexRect ShowOn(Component& component) {
    return {&component, [&component](const std::string&, SaveTextureData& data) {
                if (data.Sprite) SetNodePicture(component, data.Sprite);
            }};
}

std::string KeyOf(const std::string& name, const std::string& group) {
    return name.empty() || group.empty() ? name : group + "/" + name + ".bytes";
}

Picture TakeSprite(DynamicAtlas& atlas, const std::string& key, const char* caller) {
    const Picture sprite = Picture::Exists(key) ? atlas.TryGetSingleSprite(key) : Picture();
    if (!sprite) LogError("{}.SetSprite create fail key = {}", caller, key);
    return sprite;
}

}  // namespace

// --- DynamicWebpImage

void DynamicWebpImage::OnCreate() {
    if (fields.pictures.empty() && Shown(*this)) fields.pictures = {Shown(*this).Key()};
}

void DynamicWebpImage::OnEnable() {
    if (fields.release == TextureReleaseType::None) SetSprite(fields.index);
}

void DynamicWebpImage::OnStart() {
    if (fields.release != TextureReleaseType::None) SetSprite(fields.index);
}

void DynamicWebpImage::OnDisable() {
    if (fields.release == TextureReleaseType::None) RemoveImage();
}

void DynamicWebpImage::OnDestroy() {
    if (fields.release == TextureReleaseType::Destroy) RemoveImage();
}

void DynamicWebpImage::SetSprite(int index) {
    fields.index = index;
    if (size_t(index) >= fields.pictures.size()) return;
    if (const Picture known = GetSpriteByIndex(index)) return SetNodePicture(*this, known);
    _atlas = &DynamicAtlasMgr::Instance().GetDynamicAtlasByType(fields.atlas);
    _atlas->GetTextureScale(fields.pictures[size_t(index)].Key(), Device::ISLow() ? fields.lowScale : 1,
                            {this, &DynamicWebpImage::OnGetTextureCompleted});
}

void DynamicWebpImage::OnGetTextureCompleted(const std::string&, SaveTextureData& data) {
    if (!data.Sprite) return;
    _sprites.push_back(data.Sprite);
    SetNodePicture(*this, data.Sprite);
    SetSpriteShape(*node, fields.border, fields.pivot);
    if (fields.release == TextureReleaseType::NoRelease && data.ReferenceCount == 1) data.ReferenceCount = 2;
}

Picture DynamicWebpImage::GetSpriteByIndex(int index) const {
    return size_t(index) < fields.pictures.size() ? GetSpriteByName(fields.pictures[size_t(index)].Key()) : Picture();
}

Picture DynamicWebpImage::GetSpriteByName(std::string_view key) const {
    const auto found = std::ranges::find(_sprites, key, &Picture::Key);
    return found == _sprites.end() ? Picture() : *found;
}

void DynamicWebpImage::RemoveImage(bool clearRange) {
    if (_sprites.empty() || !_atlas || fields.atlas == DynamicAtlasType::None) return;
    for (const Picture& sprite : std::exchange(_sprites, {})) _atlas->RemoveTexture(sprite.Key(), clearRange);
    SetNodePicture(*this, {});
}

void DynamicWebpImage::EditorSetSprite() {
    ShowForEditing(*node, fields.pictures.empty() ? Picture() : fields.pictures[0], fields.border);
}

// --- DynamicStringImage

void DynamicStringImage::EditorSetSprite() {
    if (!GetKey().empty()) SetNodePicture(*this, GetKey());
}

std::string DynamicStringImage::GetKey() const {
    return KeyOf(fields.assetName, fields.groupName);
}

void DynamicStringImage::SetSpriteByName(const std::string& assetName, const std::string& groupName, bool atlasRelease,
                                         bool assetRelease) {
    if (_sprite && assetName == fields.assetName && groupName == fields.groupName) return;
    if (_sprite && _atlas && atlasRelease) _atlas->ReleaseSprite(_sprite.Key());
    if (_sprite && assetRelease) Picture(_sprite.Key()).Unload();
    fields.assetName = assetName;
    fields.groupName = groupName;
    CreateSprite();
}

void DynamicStringImage::Show(Node& node, DynamicAtlasType atlas, std::string_view key) {
    Ref<DynamicStringImage> image = node.Get<DynamicStringImage>();
    if (!image) image = node.Add<DynamicStringImage>();
    image->SetAtlasType(atlas);
    image->SetSpriteByName(std::string(key), "");
}

void DynamicStringImage::CreateSprite() {
    _atlas = &DynamicAtlasMgr::Instance().GetDynamicAtlasByType(fields.atlas);
    _sprite = TakeSprite(*_atlas, GetKey(), "DynamicStringSprite");
    if (_sprite) SetNodePicture(*this, _sprite);
}

void DynamicStringImage::DestoryImage() {
    if (!_sprite) return;
    if (_atlas) _atlas->ReleaseSprite(_sprite.Key());
    _sprite = {};
    SetNodePicture(*this, {});
}

void DynamicStringImage::OnEnable() {
    if (fields.release == TextureReleaseType::None && !fields.assetName.empty() && !_sprite) CreateSprite();
}

void DynamicStringImage::OnDisable() {
    if (fields.release == TextureReleaseType::None) DestoryImage();
}

void DynamicStringImage::OnDestroy() {
    if (fields.release == TextureReleaseType::Destroy) DestoryImage();
}

// --- DynamicImageSprite

DynamicImageSprite::DynamicImageSprite(std::string spriteName, std::string group, DynamicAtlas& atlas,
                                       Ref<PictureComponent> image)
    : _spriteName(std::move(spriteName)), _group(std::move(group)), _atlas(&atlas), _image(image) {
    if (_image) _image->SetPicture({});
    SetSprite();
}

DynamicImageSprite::DynamicImageSprite(DynamicImageSprite&& other) noexcept
    : _spriteName(std::move(other._spriteName)),
      _group(std::move(other._group)),
      _atlas(other._atlas),
      _image(other._image),
      _sprite(std::move(other._sprite)) {}

std::string DynamicImageSprite::GetKey() const {
    return KeyOf(_spriteName, _group);
}

void DynamicImageSprite::SetSprite() {
    if (!_image || !_atlas || _spriteName.empty()) return;
    const Picture sprite = TakeSprite(*_atlas, GetKey(), "DynamicImageSprite");
    if (!sprite) return;
    _image->SetPicture(sprite);
    Release();  // last, or an atlas with only this picture would be reset in between
    _sprite = sprite;
}

void DynamicImageSprite::UpdateSprite(const std::string& newSpriteName) {
    if (newSpriteName.empty() || (_sprite && newSpriteName == _spriteName)) return;
    _spriteName = newSpriteName;
    SetSprite();
}

void DynamicImageSprite::Release() {
    if (_sprite && _atlas) _atlas->ReleaseSprite(_sprite.Key());
    _sprite = {};
}

void DynamicImageSprite::Dispose() {
    Release();
    if (_image) _image->SetPicture({});
}

void DynamicImageSprite::ReleaseAsset() {
    Dispose();
    if (Picture::Exists(GetKey())) Picture(GetKey()).Unload();
}

// --- DynamicRoomRenderer

const std::string& DynamicRoomRenderer::TextureFile() {
    if (fields.TextureFile.empty()) fields.TextureFile = Shown(*this).Key();
    return fields.TextureFile;
}

Picture DynamicRoomRenderer::CreateTexture() {
    DynamicAtlas& atlas = DynamicAtlasMgr::Instance().GetDynamicAtlasByType(fields.AtlasType);
    atlas.SetTexture(TextureFile());
    const SaveTextureData* data = atlas.Find(TextureFile());
    if (!data) return {};
    data->Sprite.Prepare();  // it may have been unloaded during a level
    return data->Sprite;
}

void DynamicRoomRenderer::OnStart() {
    LoadSprite();
    _isInited = true;
}

void DynamicRoomRenderer::OnEnable() {
    if (_isInited && !Shown(*this).Slot()) LoadSprite();
}

void DynamicRoomRenderer::LoadSprite() {
    if (TextureFile().empty()) return;
    DynamicAtlasMgr::Instance().GetDynamicAtlasByType(fields.AtlasType).GetTeture(TextureFile(), ShowOn(*this));
}

void DynamicRoomRenderer::ClearSprite() {
    if (!TextureFile().empty()) SetNodePicture(*this, {});
}

// --- DynamicImage, AtlasUV

void DynamicImage::OnCreate() {
    if (!_atlas) _spriteName = Shown(*this).Key();
}

void DynamicImage::SetImage(const std::string& key) {
    if (key == _spriteName) return;
    _spriteName = key;
    _atlas = &DynamicAtlasMgr::Instance().GetDynamicAtlas(fields.AtlasGroup);
    _atlas->GetTeture(key, ShowOn(*this));
}

void DynamicImage::RemoveImage(bool clearRange) {
    if (_atlas && !_spriteName.empty()) _atlas->RemoveTexture(std::exchange(_spriteName, ""), clearRange);
}

Region AtlasUV::UVRect() const {
    return Shown(*this).Use();
}
