// The base of every button that pays for a watched video. A view's own one says what for, and pays:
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
// (none left today) and perhaps "Interval" (the next one comes later). All of it is shown and counted here.
#pragma once
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "foundation/ta_events.h"
#include "services/ads_module.h"

enum class WatchBtnStatus { None, Normal, Loading, Cooldown, Full, NoAds };  // the last two are for views of their own

class WatchAdsBtn : public Component {
public:
    explicit WatchAdsBtn(FreeVideo kind) : _kind(kind) {}
    void OnResetStatus();  // looks again what can be watched

    // What became of the video. Each is called once, with `Cache.Freeze` lifted.
    virtual void OnWatchCompleted();
    virtual void OnWatchCancel();  // closed too soon, or it didn't open
    virtual void OnWatchFail();    // there was none after all. All buttons hear this

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

protected:
    virtual void OnWatchClicked();  // plays a video, unless something is under way
    virtual bool HasWatchNum() const;
    virtual WatchBtnStatus GetStatus() const;
    virtual void ShowStatus(WatchBtnStatus status);  // when it has changed
    void CountVideo(TAVideoAdScene scene);           // and reports it

    Part<Node> _normal{this, "WatchBtn"}, _gray{this, "WatchBtn-Ash"};
    Part<Node> _waiting{this, "WatchBtn-Ash/Waiting"}, _coolDown{this, "WatchBtn-Ash/CoolDown"};
    Part<Node> _interval{this, "WatchBtn-Ash/Interval", Need::Perhaps};

private:
    void OnSecond();
    Ref<Node> ShowTimeLeft();  // on the node that it answers
    int64_t NextTime() const;  // when one more may be watched

    FreeVideo _kind;
    WatchBtnStatus _status{};
    bool _isStarted = false, _inWatchAds = false;
};
