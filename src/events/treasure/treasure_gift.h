// Widget over the garden's box: shows the key progress and the box's contents, and opens the box once there are enough
// keys.
#pragma once
#include "engine/base/delegate.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class TreasureGift final : public Component, public PressRole {
public:
    static inline Ref<TreasureGift> Instance;

    void InitProgress();                     // shows and saves the current key count
    void ProgressUp(Action callBack);        // animates the bar after a round's keys have landed
    void TreasureGiftTask(Action callBack);  // opens all due boxes, then calls back
    void JudgePopGift();

    void OnCreate() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

private:
    void OnGiftBtnClick();
    void OnProgressClick();
    void UpdateProgress(const Action& callBack);
    void AfterBox(int tier);
    Tween DigitalAnimation(int fromPercent, int toPercent, int fromKeys, int toKeys);
    void ShowBar(float percent);
    void ShowKeys(float keys);

    Part<Button> _giftBtn{this, ""};
    Part<Node> _progress{this, "Progress"}, _handle{this, "Progress/Handle"}, _tipRoot{this, "TipRoot"};
    Part<Text> _progressText{this, "Progress/Text"};
    Action _treasureGiftTaskCallBack;
    Tween _autoClose;
    int _newProgress = 0;
};
