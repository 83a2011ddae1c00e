#include "assets/webp_async_loader.h"

#include <utility>

#include "core/event_bus.h"
#include "core/log_help.h"

namespace {

Picture Find(const std::string& key) {
    if (Picture::Exists(key)) return key;
    LogHelp::LogError(LogLabel::System, "WebpLoading Fail!! {}", key);
    return {};
}

}  // namespace

bool WebpAsyncLoader::TryPrepare(const std::string& key) {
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
    _loading = Find(_loadingKey);
    _loading.Prepare({this, &WebpAsyncLoader::OnLoadFinish});
}

void WebpAsyncLoader::OnLoadFinish() {
    const std::string key = std::exchange(_loadingKey, "");
    if (_loading) {
        _resultsDic.insert({key, std::exchange(_loading, {})});
        EnumEventParams::Dispatch(EventDefine::WebpLoaderOneFinish, key);
    }
    LoadNext();
    if (_loadingKey.empty()) EnumEvent::Dispatch(EventDefine::WebpLoaderAllFinish);
}

Picture WebpAsyncLoader::GetOrWaitLoad(const std::string& key) {
    if (const Picture* ready = _resultsDic.Find(key)) return *ready;
    const Picture picture = Find(key);
    _readySet.erase(key);
    if (picture && key != _loadingKey) _resultsDic.insert({key, picture});
    picture.Prepare();
    return picture;
}

void WebpAsyncLoader::ReleaseSprite(const std::string& key) {
    _resultsDic.erase(key);
    _readySet.erase(key);
    if (key == _loadingKey) _loading = {};
}
