// Large pictures that will be needed soon: loaded in the background one after the other, and kept until released
// (see PictureHold::Soft). Other pictures are simply loaded when they are first drawn.
#pragma once
#include <map>
#include <string>

#include "core/singleton.h"
#include "engine/base/ordered_map.h"
#include "engine/graphics/picture.h"

// Dispatches WebpLoaderOneFinish with the key after each picture, and WebpLoaderAllFinish whenever none is left.
class WebpAsyncLoader : public Singleton<WebpAsyncLoader> {
public:
    bool TryPrepare(const std::string& key);  // false when it holds the key already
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
