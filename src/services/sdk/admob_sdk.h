// SDK interface of the first ad network (see foundation/sdk.h). It returns loaded ads, which the game keeps.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "services/ads/ad_types.h"

struct AdmobPaidValue {
    int64_t micros = 0;  // millionths of a US dollar
    int precision = 0;
};

class AdmobAd {
public:
    struct Events {
        std::function<void()> opened, openFailed, closed;
        std::function<void()> rewarded;            // videos only; before `closed` or after it
        std::function<void(AdmobPaidValue)> paid;  // null if revenue events are off
    };

    virtual ~AdmobAd() = default;
    virtual bool CanShow() const = 0;
    virtual void Show(Events events) = 0;
    virtual void Destroy() = 0;
};

class AdmobSdk {
public:
    struct Listener {  // both receive the seconds for which the main thread was blocked
        std::function<void(float)> onInitCompleted, onBlockTimeDetected;
    };

    virtual ~AdmobSdk() = default;
    virtual void Init(AdUserANRRate savedRate, Listener listener) = 0;
    virtual void SetApplicationVolume(float volume) = 0;
    // The ad is null when the load failed.
    virtual void Load(AdKind kind, const std::string& unit, std::function<void(std::shared_ptr<AdmobAd>)> done) = 0;
};
