// One of the four hats on its table: what it holds, the tap on it, and its own animations. The screen sequences them.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "inventory/prop.h"

class MagicHatView;

class MagicHatItem final : public Component {
public:
    bool IsOpen = false;  // revealed in this level
    bool IsJoker = false;

    void InitMagicHatItem(Ref<MagicHatView> view);
    void SetMagicHatProp(PropID propId, int num);  // an open hat keeps what it has
    void SetJokerState();                          // as if it had been picked and held the joker
    void SetReplayState();                         // the joker's hat while the player picks again
    void OnlyShowReward();                         // grey, as another hat was picked

    void ResetData();
    void ResetAni();  // hides whatever came out
    void SetNormalState();
    void TurnToNormal();
    void ShowEar() { SetEars(true); }
    void MagicHatItemAniIdle() { _itemAni->Play("Ani_MHat_Idle"); }
    void ShowMagicHat();  // the hat without its table
    void HideMagicHat();
    void SetLowTableBottomPos() { _tableBottom->SetPosition({0, -100}); }
    void ShowGuideArrowAni();
    void HideGudieArrow() { _guideArrow->SetOn(false); }

    void HideReward();  // back into the hat
    void HideItem();    // the same, then the hat jumps out
    void OnlyJokerJumpOut();
    void JumpIn();
    void ResetJumpInState();  // a jump in that keeps the colours
    void MagicHatItemJumpInIdle() { Run(DlayJumpIn()); }
    void OnlyJumpIn() { Run(DlayOnlyJumpIn()); }
    void MoveIn(Point target);
    void MoveToRight(int index);  // off the screen, from the place 1 to 3 of a row of three
    void MoveToReplayPos(Point target);
    void PlayMoveToRight() { _tableAni->Play("Ani_MHat_MoveToRight"); }
    void PlayMoveToLeft() { _tableAni->Play("Ani_MHat_MoveToLeft"); }

    // Clip events
    void HideWhichEar() { SetEars(false); }
    void PlayJumpInSound();
    void PlayMoveSound();

private:
    void OnOpenHatClick();
    void OnClickMagicHat();
    Routine ShowPopRewardAni();
    Routine NormalPropPopAni();
    void PopContent();
    Routine FlyToPot();
    Routine JumpOut();
    Routine DlayJumpIn();
    Routine DlayOnlyJumpIn();
    void SwitchHatStyle();
    void SetEars(bool isShown);
    void SetBrightness(float brightness);

    Part<Button> _openBtn{this, "OpenBtn"};
    Part<Clips> _itemAni{this, ""}, _tableAni{this, "Table"}, _effAni{this, "Hatroot/Eff"};
    Part<Clips> _jokerAni{this, "Hatroot/Joker"}, _rewardRootAni{this, "RewardRoot"};
    Part<Node> _hatroot{this, "Hatroot"}, _shadow{this, "Shadow"}, _tableBottom{this, "Image (2)"};
    Part<Node> _rewardObj{this, "RewardRoot/RendererProp"}, _guideArrow{this, "GuideArrow"};
    Ref<MagicHatView> _magicHatView;
    Ref<Node> _topObj;  // the copy of the reward that flies
    Prop _reward;
    bool _isClick = false;
};

void SetHatPictures(Ref<Node> hat);                      // those of the run's stage
void NudgeArrow(Ref<Node> arrow, Point by = {-15, -9});  // shows it, pointing endlessly
