// The widget over the garden's box: shows its keys and its content, and opens it when it is full.
#pragma once
#include "engine/base/delegate.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"

class TreasureGift final : public Component, public PressRole {
public:
    static inline Ref<TreasureGift> Instance;

    void InitProgress();                     // shows and remembers the keys held now
    void ProgressUp(Action callBack);        // the keys of a round have landed
    void TreasureGiftTask(Action callBack);  // calls back when no further box is due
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
