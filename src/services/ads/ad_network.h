// Interfaces between the ad waterfalls (ad_group.h) and the ad network wrappers. Main thread only.
#pragma once
#include <any>
#include <string>

#include "engine/base/delegate.h"
#include "services/ads/ad_types.h"

// A wrapper's slot for one interstitial or one rewarded video.
class IAd {
public:
    virtual ~IAd() = default;
    virtual std::string UnitID() const = 0;
    virtual bool IsExtraFill() const = 0;  // loaded only while no other video is ready
    virtual bool IsLoading() const = 0;
    virtual bool IsReady() const = 0;
    virtual bool Prepare(bool isMute) = 0;  // returns whether a load is now in progress
    // False: there was nothing to show. `userObject` comes back with the reward.
    virtual bool Show(bool isMute, const std::any& userObject) = 0;
    virtual bool IsPreparingTimeout() const = 0;
    virtual bool IsCachedOutdated() const = 0;
};

// Base class of the slots, with the events they raise.
class AdListener : public Object, public IAd {
public:
    Listeners<IAd&> DidLoad, LoadFailed, DidOpen, OpenFailed, DidClose;
    Listeners<IAd&, const std::any&> Completed;  // the reward of a video was earned; with its user object

protected:
    void OnCallbackDidLoad() { DidLoad(*this); }
    void OnCallbackLoadFailed() { LoadFailed(*this); }
    void OnCallbackDidOpen() { DidOpen(*this); }
    void OnCallbackOpenFailed() { OpenFailed(*this); }
    void OnCallbackDidClose() { DidClose(*this); }
    void OnCallbackCompleted(const std::any& userObject) { Completed(*this, userObject); }
};

// Base class of both wrappers: starts once and rates how long the SDK blocks the main thread.
class AdNetwork : public Object {
public:
    using RateHandler = Delegate<void(AdMediation, AdUserANRRate)>;
    AdUserANRRate Rate() const { return _rate; }

protected:
    static constexpr float InitCompletedDelay = 0.5f;  // seconds

    explicit AdNetwork(AdMediation mediation) : _mediation(mediation) {}
    bool BeginInit(const RateHandler& onComplete, const RateHandler& onANRRateChanged);  // false if already begun
    void CancelInit() { _state = State::NotStarted; }
    bool IsInited() const { return _state == State::Started; }
    void OnInitCompleted(float blockTime);
    void OnBlockTimeDetected(float blockTime);

private:
    const AdMediation _mediation;
    enum class State { NotStarted, Starting, Started } _state{};
    AdUserANRRate _rate{};
    RateHandler _onInitComplete, _onANRRateChanged;
};
