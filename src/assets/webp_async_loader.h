// Large pictures that will be needed soon, loaded one after the other beside the frame. Other pictures need nobody:
// they are loaded when they are first shown.
#pragma once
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
    // At once; what has yet to be loaded is seen as soon as it is. None for an unknown key.
    Picture GetOrWaitLoad(const std::string& key);
    void ReleaseSprite(const std::string& key);

private:
    void LoadNext();
    void OnLoadFinish();

    OrderedSet<std::string> _readySet;
    OrderedMap<std::string, Picture> _resultsDic;
    std::string _loadingKey;
    Picture _loading;  // none: nobody wants it any more
};
