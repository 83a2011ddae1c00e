// The plugin of the second ad network (see foundation/sdk.h). It loads, keeps and shows the ads itself.
#pragma once
#include <functional>
#include <string>

#include "services/ads/ad_types.h"

struct AdPaidValue {
    double AdValue = 0;  // US dollars
    std::string AdSource, AdFormat, AdUnitName;
};

class IronSourcePlugin {
public:
    struct AdEvents {
        std::function<void()> loaded, failedToLoad, opened, closed;
        std::function<void()> failedToOpen, completed;  // videos only
    };
    struct Listener {
        std::function<void()> onInitFailed;
        std::function<void(float)> onInitCompleted, onBlockTimeDetected;  // seconds that the main thread was blocked
        AdEvents interstitial, video;
        std::function<void(AdPaidValue)> onPaidEvent;
    };

    virtual ~IronSourcePlugin() = default;
    virtual void Init(const std::string& appKey, bool enablePaidEvents, bool disableAutoCache, Listener listener) = 0;
    virtual void SetConsent(bool consent) = 0;  // also before Init
    virtual bool IsLoading(AdKind kind) const = 0;
    virtual bool IsReady(AdKind kind) const = 0;
    virtual bool Prepare(AdKind kind) = 0;  // returns whether a load is now in progress
    virtual bool Show(AdKind kind) = 0;
};
