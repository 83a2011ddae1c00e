// The contract between the waterfalls (ad_group.h) and the wrappers of the ad networks. Main thread only.
#pragma once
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
    virtual bool Prepare(bool isMute) = 0;  // whether a load is under way now
    virtual bool Show(bool isMute) = 0;     // false: there was nothing to show
    virtual bool IsPreparingTimeout() const = 0;
    virtual bool IsCachedOutdated() const = 0;
};

// The base of such slots: the events that they raise.
class AdListener : public Object, public IAd {
public:
    Listeners<IAd&> DidLoad, LoadFailed, DidOpen, OpenFailed, DidClose;
    Listeners<IAd&> Completed;  // the reward of a video was earned

protected:
    void OnCallbackDidLoad() { DidLoad(*this); }
    void OnCallbackLoadFailed() { LoadFailed(*this); }
    void OnCallbackDidOpen() { DidOpen(*this); }
    void OnCallbackOpenFailed() { OpenFailed(*this); }
    void OnCallbackDidClose() { DidClose(*this); }
    void OnCallbackCompleted() { Completed(*this); }
};

// What both wrappers share: they start once, and rate how long their SDK blocks the main thread.
class AdNetwork : public Object {
public:
    using RateHandler = Delegate<void(AdMediation, AdUserANRRate)>;
    AdUserANRRate Rate() const { return _rate; }

protected:
    static constexpr float InitCompletedDelay = 0.5f;  // seconds

    explicit AdNetwork(AdMediation mediation) : _mediation(mediation) {}
    bool BeginInit(const RateHandler& onComplete, const RateHandler& onANRRateChanged);  // false: it has begun before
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
