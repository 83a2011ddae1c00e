#include "assets/webp_image.h"

#include <memory>
#include <utility>

#include "assets/webp_async_loader.h"
#include "core/device.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"

namespace {

const Registered<WebpImage> WebpImageClass("WebpImage");
const Registered<WebpSkinRenderer> WebpSkinRendererClass("WebpSkinRenderer");

}  // namespace

Picture WebpTexturesPool::GetTexture(const std::string& key, bool isRelease) {
    if (!Picture::Exists(key)) {
        LogHelp::LogError(LogLabel::System, "GetTexture not textAsset {}", key);
        return {};
    }
    WebpTexturesInfo& info = _texturesPool[key];
    if (info.RefCount == 0) info = {isRelease ? 0 : 1, PictureHold(key)};
    info.RefCount++;
    return info.Texture.Get();
}

bool WebpTexturesPool::ReleaseTexture(const std::string& key) {
    const auto pooled = _texturesPool.find(key);
    if (pooled == _texturesPool.end()) {
        LogHelp::LogError(LogLabel::System, "ReleaseTexture {} {}", key.empty() ? "not textAsset" : "fail:", key);
        return false;
    }
    if (--pooled->second.RefCount > 0) return false;
    _texturesPool.erase(pooled);
    return true;
}

void SetSpriteShape(Node& node, const std::optional<Insets>& border, const std::optional<Point>& pivot) {
    const Ref<PictureComponent> image = node.Get<PictureComponent>();
    if (image && border) image->border = border;
    if (pivot) node.SetPivot(*pivot);
}

void ShowForEditing(Node& node, const Picture& file, std::optional<Insets>& border) {
    const Ref<PictureComponent> image = node.Get<PictureComponent>();
    if (!image) return;
    if (file) {
        image->SetPicture(file);
        image->border = border;
    } else if (image->fields.picture) {
        const Slices& baked = image->fields.picture.GetSlices();
        border = image->border.value_or(Insets{baked.left, baked.top, baked.right, baked.bottom});
    }
}

void WebpImage::OnStart() {
    const Ref<PictureComponent> image = node->Get<PictureComponent>();
    if (!image || image->fields.picture) return;
    const std::string& key = fields.TextureFile;
    if (key.empty()) return LogWarning("WebpImage not texture {}", node->Parent()->Name());  // code may set one later
    WebpAsyncLoader& loader = WebpAsyncLoader::Instance();
    const bool isCached = loader.HasPreparing(key);
    if (isCached) LogHelp::LogDebug(LogLabel::System, "has cache image {}", key);
    image->SetPicture(isCached ? loader.GetOrWaitLoad(key) : Picture(key));
    image->fields.picture.Decode();
}

void WebpImage::OnEnable() {
    SetSpriteShape(*node, fields.border, fields.pivot);
    const Ref<PictureComponent> image = node->Get<PictureComponent>();
    if (!image || image->fields.picture.Key().empty()) return;
    if (Device::ISLow()) image->fields.picture.LimitDetail(fields.lowScale);
    _pool = &WebpTexturesPool::Instance();
    _held = _pool->GetTexture(image->fields.picture.Key(), fields.IsRelease).Key();
}

void WebpImage::OnDisable() {
    if (_pool && !_held.empty()) _pool->ReleaseTexture(std::exchange(_held, ""));
    // Code may have given the image another picture meanwhile.
    if (const Ref<PictureComponent> image = node->Get<PictureComponent>()) image->fields.picture.Unload();
}

void WebpSkinRenderer::OnStart() {
    const Ref<PictureComponent> sprite = node->Get<PictureComponent>();
    if (!sprite || !fields.WebpFile) return;
    if (sprite->fields.picture.GetSize() != fields.WebpFile.GetSize()) {
        return LogError("the skin {} doesn't have the size of {}", fields.WebpFile.Key(), node->Path());
    }
    sprite->SetPicture(fields.WebpFile);
}

Routine WaitUntilDecoded(std::vector<Picture> pictures) {
    const auto left = std::make_shared<size_t>(pictures.size());  // shared: the callbacks may outlive this coroutine
    for (const Picture& picture : pictures) picture.Prepare([left] { --*left; });
    co_await Until([&] { return *left == 0; });
}

Routine WebpGroup::WaitLoadGroup(std::vector<std::string> keys) {
    if (keys.empty()) LogHelp::LogError(LogLabel::System, "WaitLoadGroup not res!!!");
    for (const std::string& key : keys) {
        if (!Picture::Exists(key)) {
            LogError("WebpGroup.WaitLoadGroup: {}", key);
            continue;
        }
        PictureHold hold(key);
        const std::vector<Picture> one = {hold.Get()};
        co_await WaitUntilDecoded(one);
        _sprites[key] = std::move(hold);
    }
}

Picture WebpGroup::LoadAssetSyn(const std::string& key) {
    LogHelp::LogWarning(LogLabel::System, "LoadWebpSyn!!! {}", key);
    _sprites[key] = PictureHold(key);
    _sprites[key].Get().Decode();
    return _sprites[key].Get();
}
