#include "assets/assets_group.h"

#include <utility>

#include "core/log_help.h"

template <class T>
bool AssetsGroup<T>::TryPrepare(const std::string& key) {
    if (HasPreparing(key)) return false;
    LoadAsync(key);
    return true;
}

template <class T>
void AssetsGroup<T>::LoadAsync(const std::string& key) {
    _readySet.insert(key);
    Run();
}

template <class T>
bool AssetsGroup<T>::HasPreparing(const std::string& key) const {
    return _readySet.contains(key) || _loadingKey == key || IsReady(key);
}

template <class T>
void AssetsGroup<T>::Run() {
    if (_readySet.empty() || !_loadingKey.empty()) return;
    _loadingKey = *_readySet.begin();
    _readySet.erase(_loadingKey);
    _loadingHandle = Assets::Load<T>(_loadingKey);
    _loadingHandle.WhenDone({this, &AssetsGroup::OnLoadFinish});
}

template <class T>
void AssetsGroup<T>::OnLoadFinish() {
    const std::string key = std::exchange(_loadingKey, "");
    const Loading<T> load = std::exchange(_loadingHandle, {});
    const Ref<T> asset = load.Result();
    if (asset && AddAsset(key, asset)) {
        OnLoadFinished(key);
    } else {
        load.Release();  // the cause is already logged
    }
    Run();
}

template <class T>
Ref<T> AssetsGroup<T>::GetOrWait(const std::string& key) {
    if (key == _loadingKey) {
        _loadingHandle.Wait();
        if (!IsReady(key)) LogHelp::LogError(LogLabel::System, "GetOrWait.Wait fail! {}", key);
    }
    if (const Ref<T>* asset = _dicAssets.Find(key)) return *asset;
    _readySet.erase(key);
    return LoadAssetSyn(key);
}

template <class T>
Ref<T> AssetsGroup<T>::LoadAssetSyn(const std::string& key) {
    LogHelp::LogWarning(LogLabel::System, "LoadAssetSyn!!! {}", key);
    const Ref<T> asset = Assets::LoadNow<T>(key);
    AddAsset(key, asset);
    return asset;
}

template <class T>
Routine AssetsGroup<T>::WaitLoadGroup(std::vector<std::string> keys) {
    if (keys.empty()) LogHelp::LogError(LogLabel::System, "WaitLoadGroup not res!!!");
    for (const std::string& key : keys) {
        if (IsReady(key)) continue;
        const Loading<T> load = BeginLoadOne(key);  // awaiting WaitLoadOne would cost another frame for each key
        co_await load;
        EndLoadOne(key, load);
    }
}

template <class T>
Routine AssetsGroup<T>::WaitLoadOne(std::string key) {
    const Loading<T> load = BeginLoadOne(key);
    co_await load;
    EndLoadOne(key, load);
}

template <class T>
Loading<T> AssetsGroup<T>::BeginLoadOne(const std::string& key) {
    const Loading<T> load = Assets::Load<T>(key);
    if constexpr (std::is_same_v<T, Node>) {
        // The coroutine resumes later in the frame; by then the instance would have started.
        load.WhenDone([load] {
            if (load.Result()) load.Result()->SetOn(false);
        });
    }
    return load;
}

template <class T>
void AssetsGroup<T>::EndLoadOne(const std::string& key, const Loading<T>& load) {
    const Ref<T> asset = load.Result();
    if (!load) LogHelp::LogError(LogLabel::System, "AssetsGroup.WaitLoadGroup: {}", key);
    if (!load || !AddAsset(key, asset) || !asset) load.Release();
}

template <class T>
bool AssetsGroup<T>::AddAsset(const std::string& key, Ref<T> asset) {
    if (_dicAssets.insert({key, asset}).second) return true;
    LogHelp::LogError(LogLabel::System, "AddAsset Exist! {}", key);
    return false;
}

template <class T>
void AssetsGroup<T>::ReleaseOne(const std::string& key) {
    if (const Ref<T>* held = _dicAssets.Find(key)) {
        const Ref<T> asset = *held;
        _dicAssets.erase(key);
        Assets::Release(asset);
        return;
    }
    if (key == _loadingKey) LogHelp::LogError(LogLabel::System, "ReleaseOne in loading!! {}", key);
    if (_readySet.erase(key)) LogHelp::LogError(LogLabel::System, "ReleaseOne in readying!! {}", key);
}

template <class T>
void AssetsGroup<T>::ReleaseAll() {
    _readySet.clear();
    if (!_loadingKey.empty()) _loadingHandle.Wait();
    for (const auto& [key, asset] : std::exchange(_dicAssets, {})) Assets::Release(asset);
}

template class AssetsGroup<Template>;
template class AssetsGroup<TextAsset>;
template class AssetsGroup<Node>;
