// The collect event's progress bar on the home page: the current stage, its reward and the time left.
#pragma once
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/reward.h"
#include "ui/widgets/countdown.h"

class CollectProgress final : public Component {
public:
    // Sliding the home's UI out deactivates the bar, so run these two coroutines on a component that stays active.
    Routine PlayOut();  // flies the last level's items into the bar and grants the completed stages' rewards
    // Plays the chain-breaking animation.
    Routine Unlock();
    void ChangeCollectType();  // a new period has started

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetCollectNum(int total);  // selects the stage that `total` falls into; draws nothing
    void InitProgress();
    void InitCollectImg();
    void InitPropImg();
    void ShowLockState();
    int Percent(int number) const { return number * 100 / _stageSize; }
    void ShowFill(float percent);
    void ShowNumber(float number);
    void SetLocked(bool isLocked);
    void OnClolkUpdate();
    void ShowPopView();
    void OnGiftBtnClick();

    // Steps of PlayOut. `target` is the period's total including the pending items.
    Routine CollectObjFlyToPro(int count);
    Routine UpdateCollect(int target);  // fills the displayed stage, at most to its end
    // One stage completed: shows its reward popup, then the next stage.
    Routine PayOne(int target);
    // Several stages completed: fills each in turn, then shows all rewards in one popup.
    Routine PayAll(int target);
    // Finishes when the reward has flown to its target.
    Routine ShowRewardPopup();
    Tween ShowRewardHide();
    void ShowNextReward();
    Tween ShowRewardJumpIn();
    void LargeSparks();

    Part<Countdown> _time{this, "Time"};
    Part<Node> _handle{this, "Bg/ProgressBg/Handle"}, _lock{this, "Lock"};
    Part<Node> _propShow{this, "ImageProp/Reward"}, _tipRoot{this, "TipRoot"};
    Part<Node> _lockImg{this, "Lock/lockImg"}, _chainHit{this, "Lock/FX_UI_ChainHit"};
    Part<Node> _lockPlayRoot{this, "LockPlayRoot"}, _barEffect{this, "FX_UI_ProgressBar"};
    Part<Image> _collectObj{this, "CollectObj"};
    Part<Text> _number{this, "Num"}, _lockTxt{this, "Lock/lockImg/LockTxt"};
    Part<Button> _giftBtn{this, "ImageProp"};
    Tween _tipWait;
    int _curCollectNum = 0;
    int _stageStart = 0, _stageSize = 1, _curLevel = 1;
};

// Shows a stage's first reward in `slot`, with durations in minutes.
void ShowStageReward(Ref<Node> slot, const RewardList& rewards);
