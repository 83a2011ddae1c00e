// The collect event's bar under the home's counters: the stage under way, its reward and the time left.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/reward.h"

class CollectProgress final : public Component {
public:
    // The home's slide switches the bar off, so whoever starts these runs them on a node that stays active.
    Routine PlayOut();  // the last level's yield flies into the bar and pays the stages that it completes
    Routine Unlock();
    void ChangeCollectType();  // a new period has begun

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void SetCollectNum(int total);  // shows the stage of this total
    void InitPropImg();
    void ShowLockState();
    void ShowNumber(float number);
    void SetLocked(bool isLocked);
    void OnClolkUpdate();
    void ShowPopView();
    void OnGiftBtnClick();

    Routine CollectObjFlyToPro(int count);
    Routine UpdateCollect(int target);  // fills the stage that is shown, as far as this total reaches
    Routine PayOne(int target);
    Routine PayAll(int target);
    Routine ShowRewardPopup();
    Tween ShowRewardHide();
    Tween ShowRewardJumpIn();
    void LargeSparks();

    Part<Node> _handle{this, "Bg/ProgressBg/Handle"}, _time{this, "Time"}, _lock{this, "Lock"};
    Part<Node> _propShow{this, "ImageProp/Reward"}, _tipRoot{this, "TipRoot"};
    Part<Node> _lockImg{this, "Lock/lockImg"}, _chainHit{this, "Lock/FX_UI_ChainHit"};
    Part<Node> _lockPlayRoot{this, "LockPlayRoot"}, _barEffect{this, "FX_UI_ProgressBar"};
    Part<Image> _collectObj{this, "CollectObj"};
    Part<Text> _number{this, "Num"}, _lockTxt{this, "Lock/LockTxt"};
    Part<Button> _giftBtn{this, "ImageProp"};
    Tween _tipWait;
    int _curCollectNum = 0;
    int _stageStart = 0, _stageSize = 1, _curLevel = 1;
};

// A stage's reward in a slot. Durations read in minutes here.
void ShowStageReward(Ref<Node> slot, const RewardList& rewards);
