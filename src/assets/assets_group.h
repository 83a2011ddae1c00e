// Assets by key. What will be needed soon is loaded beside the frame, one after the other; who can't wait gets it at
// once.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/ordered_map.h"

template <class T>  // Template, TextAsset, or Node: instances
class AssetsGroup : public Object {
public:
    ~AssetsGroup() override { _loadingHandle.Release(); }  // nobody would take what it brings

    // Queues the key. False, and nothing happens, when it is queued, being loaded or ready.
    bool TryPrepare(const std::string& key);
    void LoadAsync(const std::string& key);  // queues it in any case
    bool HasPreparing(const std::string& key) const;
    bool IsReady(const std::string& key) const { return _dicAssets.contains(key); }
    // The asset now, even if that holds up the frame. None when it can't be loaded; that isn't tried again until the
    // key is released.
    Ref<T> GetOrWait(const std::string& key);
    // Beside the queue, one after the other; for a routine that waits for them.
    Routine WaitLoadGroup(std::vector<std::string> keys);
    Routine WaitLoadOne(std::string key);
    void ReleaseOne(const std::string& key);
    void ReleaseAll();

    Delegate<void(const std::string&)> OnLoadFinished;  // after each background load that brought something

protected:
    virtual bool AddAsset(const std::string& key, Ref<T> asset);  // false: there is one already

    OrderedMap<std::string, Ref<T>> _dicAssets;  // none: it couldn't be loaded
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
