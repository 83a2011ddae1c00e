// Base class of rewarded-video ad buttons. A subclass names the kind of video and grants the reward:
//     class FreeLifeBtn final : public WatchAdsBtn {
//     public:
//         FreeLifeBtn() : WatchAdsBtn(FreeVideo::Lives) {}
//         void OnWatchCompleted() override {
//             ... one life more ...
//             CountVideo(TAVideoAdScene::FreeLife);
//             WatchAdsBtn::OnWatchCompleted();
//         }
//     };
// Its node has the children of ui/ButtonVideo: "WatchBtn"; "WatchBtn-Ash" with "Waiting" (no video yet), "CoolDown"
// (none left today) and optionally "Interval" (the next one comes later), which are Countdowns.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "foundation/analytics/ta_events.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"

// WatchAdsBtn has no look for Full and NoAds; subclasses draw them.
enum class WatchBtnStatus { None, Normal, Loading, Cooldown, Full, NoAds };

class WatchAdsBtn : public IWacthAds {
public:
    explicit WatchAdsBtn(FreeVideo kind) : _kind(kind) {}
    // Called automatically when the ad cache changes or a cooldown ends. Call it when anything else affects the status.
    void OnResetStatus() final;
    void OnWatchCompleted() override;
    void OnWatchCancel() override;
    void OnWatchFail() override;

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

protected:
    virtual void OnWatchClicked();  // plays a video, unless one is under way
    virtual bool HasWatchNum() const;
    virtual WatchBtnStatus GetStatus() const;
    virtual void EnterStatus(WatchBtnStatus status);  // on a status change; calls one of the next three
    virtual void OnEnterNormal();
    virtual void OnEnterLoading();
    virtual void OnEnterCoolDown();
    // Updates the saved counter and sends the analytics event.
    void CountVideo(TAVideoAdScene scene) { CountVideo(_kind, scene); }
    static void CountVideo(FreeVideo kind, TAVideoAdScene scene);

    const FreeVideo _kind;
    Part<Node> _normal{this, "WatchBtn"}, _gray{this, "WatchBtn-Ash"};
    Part<Node> _waiting{this, "WatchBtn-Ash/Waiting"}, _coolDown{this, "WatchBtn-Ash/CoolDown"};
    Part<Node> _interval{this, "WatchBtn-Ash/Interval", Need::Optional};

private:
    void OnTapped();
    void OnClolkUpdate();
    void OnCoolDownEnd();
    bool ShowGrayButton(Ref<Node> label);

    WatchBtnStatus _curStatus{};
    bool _isStart = false, _inWatchAds = false;
};
