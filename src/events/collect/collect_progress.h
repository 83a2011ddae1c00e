// The collect event's bar under the home's counters: the stage under way, its reward and the time left.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "home/home_icon.h"
#include "rewards/prop_view.h"
#include "ui/countdown.h"

class CollectProgress final : public HomeIcon {
public:
    static inline Ref<CollectProgress> Instance;

    // What the last level gathered flies into the bar and pays the stages that it completes.
    void ShowCollect(Action done);
    void PlayCollectStartView(Action done = {});  // begins the next period, if it can

    bool IsOpen() override;
    void OnPress() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine PlayOut();
    Routine Fly(int count);
    Routine Fill(int from, int to);  // within the stage that is shown
    Routine PayOne(std::vector<int> rewards);
    Routine PayAll(std::vector<int> rewards);
    Routine HideReward();
    Routine Unlock();
    void ShowStage(int total);
    void ShowNumber(float number);
    void TimeClick();
    void OnGiftBtnClick();

    Part<Node> _handle{this, "Bg/ProgressBg/Handle"}, _collectObj{this, "CollectObj"}, _lock{this, "Lock"};
    Part<Text> _number{this, "Num"};
    Part<Button> _reward{this, "ImageProp"};
    Part<Countdown> _time{this, "Time"};
    Action _done;                          // when what runs has been shown
    int _from = 0, _size = 1, _level = 1;  // of the stage that is shown
};
