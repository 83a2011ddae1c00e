#include "assets/webp_async_loader.h"

#include <utility>

#include "core/event_bus.h"
#include "core/log_help.h"

namespace {

PictureHold Hold(const std::string& key) {
    if (Picture::Exists(key)) return PictureHold(key, PictureHold::Soft);
    LogHelp::LogError(LogLabel::System, "WebpLoading Fail!! {}", key);
    return {};
}

}  // namespace

bool WebpAsyncLoader::TryPrepare(const std::string& key) {
    if (key == _loadingKey && !_loading.Get()) _loading = Hold(key);  // it was cancelled a moment ago
    if (HasPreparing(key)) return false;
    _readySet.insert(key);
    LoadNext();
    return true;
}

bool WebpAsyncLoader::HasPreparing(const std::string& key) const {
    return _readySet.contains(key) || _loadingKey == key || IsReady(key);
}

void WebpAsyncLoader::LoadNext() {
    if (!_loadingKey.empty() || _readySet.empty()) return;
    _loadingKey = *_readySet.begin();
    _readySet.erase(_loadingKey);
    _loading = Hold(_loadingKey);
    _loading.Get().Prepare({this, &WebpAsyncLoader::OnLoadFinish});
}

void WebpAsyncLoader::OnLoadFinish() {
    const std::string key = std::exchange(_loadingKey, "");
    if (_loading.Get()) {
        _resultsDic[key] = std::move(_loading);
        EnumEventParams::Dispatch(EventDefine::WebpLoaderOneFinish, key);
    }
    LoadNext();
    if (_loadingKey.empty()) EnumEvent::Dispatch(EventDefine::WebpLoaderAllFinish);
}

Picture WebpAsyncLoader::GetOrWaitLoad(const std::string& key) {
    if (!IsReady(key)) {
        _readySet.erase(key);
        if (key != _loadingKey) LogHelp::LogWarning(LogLabel::System, "LoadWebp Syn!!!!!!! {}", key);
        PictureHold hold = Hold(key);
        if (!hold.Get()) return {};
        _resultsDic[key] = std::move(hold);
    }
    const Picture& picture = _resultsDic[key].Get();
    picture.Decode();
    return picture;
}

// Warnings, not errors: a player who leaves a scene quickly causes them.
void WebpAsyncLoader::ReleaseSprite(const std::string& key) {
    const bool wasReady = _resultsDic.erase(key);
    if (key == _loadingKey) {
        if (!wasReady) LogHelp::LogWarning(LogLabel::System, "ReleaseSprite in loading!!{}", key);
        _loading = {};
    } else if (_readySet.erase(key)) {
        LogHelp::LogWarning(LogLabel::System, "ReleaseSprite in readying!!{}", key);
    }
}
