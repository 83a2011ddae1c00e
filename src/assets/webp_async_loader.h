// Preloads large pictures in the background, one at a time, and keeps them until released (see PictureHold::Soft).
// Other pictures load when they are first drawn.
#pragma once
#include <map>
#include <string>

#include "core/singleton.h"
#include "engine/base/ordered_map.h"
#include "engine/graphics/picture.h"

// Dispatches WebpLoaderOneFinish with the key after each picture, and WebpLoaderAllFinish when the queue is empty.
class WebpAsyncLoader : public Singleton<WebpAsyncLoader> {
public:
    bool TryPrepare(const std::string& key);  // false if already queued, loading or ready
    bool HasPreparing(const std::string& key) const;
    bool IsReady(const std::string& key) const { return _resultsDic.contains(key); }
    // Blocks until the picture is decoded. Null for an unknown key.
    Picture GetOrWaitLoad(const std::string& key);
    void ReleaseSprite(const std::string& key);  // also cancels a load

private:
    void LoadNext();
    void OnLoadFinish();

    OrderedSet<std::string> _readySet;
    std::map<std::string, PictureHold> _resultsDic;
    std::string _loadingKey;
    PictureHold _loading;  // empty: it failed or was cancelled
};
