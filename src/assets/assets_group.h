// Asset cache by key, with a background queue that loads one asset at a time and a blocking fallback.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/ordered_map.h"

template <class T>  // Template, TextAsset, or Node: instances
class AssetsGroup : public Object {
public:
    ~AssetsGroup() override { _loadingHandle.Release(); }  // cancels a load in progress

    // Queues the key. Returns false if it is already queued, loading or ready.
    bool TryPrepare(const std::string& key);
    void LoadAsync(const std::string& key);  // queues it unconditionally
    bool HasPreparing(const std::string& key) const;
    bool IsReady(const std::string& key) const { return _dicAssets.contains(key); }
    // Returns the asset, blocking if needed. Null if it can't be loaded; a failure is cached until the key is released.
    Ref<T> GetOrWait(const std::string& key);
    // Coroutines that load the keys in order, bypassing the queue, and end when all have loaded or failed.
    Routine WaitLoadGroup(std::vector<std::string> keys);
    Routine WaitLoadOne(std::string key);
    void ReleaseOne(const std::string& key);
    void ReleaseAll();

    Delegate<void(const std::string&)> OnLoadFinished;  // after each successful load from the queue

protected:
    virtual bool AddAsset(const std::string& key, Ref<T> asset);  // false if the key is already cached

    OrderedMap<std::string, Ref<T>> _dicAssets;  // null: the load failed
    OrderedSet<std::string> _readySet;
    std::string _loadingKey;

private:
    void Run();
    void OnLoadFinish();
    static Loading<T> BeginLoadOne(const std::string& key);
    void EndLoadOne(const std::string& key, const Loading<T>& load);
    Ref<T> LoadAssetSyn(const std::string& key);

    Loading<T> _loadingHandle;
};

extern template class AssetsGroup<Template>;
extern template class AssetsGroup<TextAsset>;
extern template class AssetsGroup<Node>;
