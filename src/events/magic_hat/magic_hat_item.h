// Widget for one of the four magic hats on its table: its content, tap handling and animations. MagicHatView sequences
// the animations.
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
    void SetMagicHatProp(PropID propId, int num);  // ignored once the hat is open
    void SetJokerState();                          // as if it had been picked and held the joker
    void SetReplayState();                         // the joker's hat while the player picks again
    void OnlyShowReward();                         // reveals it greyed out, since another hat was picked

    void ResetData();
    void ResetAni();  // hides the reward, the joker and their effects
    void SetNormalState();
    void TurnToNormal();
    void TurnToGray();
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
    void OnlyJumpIn() { Run(DlayOnlyJumpIn()); }
    void MoveIn(Point target);
    void MoveToRight(int index);  // off the screen, from position 1 to 3 in the row
    void MoveToReplayPos(Point target);
    void PlayMoveToRight() { _tableAni->Play("Ani_MHat_MoveToRight"); }
    void PlayMoveToLeft() { _tableAni->Play("Ani_MHat_MoveToLeft"); }

    // Clip events
    void HideWhichEar() { SetEars(false); }
    void PlayJumpInSound();
    void PlayMoveSound();

    // Not called by the game
    void MagicHatItemJumpInIdle() { Run(DlayJumpIn()); }

private:
    void OnOpenHatClick();
    void OnClickMagicHat();
    Routine ShowPopRewardAni();  // the picked hat: its reward flies to the pot, or the joker popup opens
    Routine NormalPropPopAni();  // a hat that wasn't picked
    void PopContent();
    Routine FlyToPot();
    Routine JumpOut();
    void ResetJumpInState();  // a jump in that keeps the colours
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
    Part<Node> _ears[2] = {{this, "Hatroot/Hat/EarL"}, {this, "Hatroot/Hat/EarR"}};
    Part<Node> _goldEars[2] = {{this, "Hatroot/Hat/EarL01"}, {this, "Hatroot/Hat/EarR01"}};
    Ref<MagicHatView> _magicHatView;
    Ref<Node> _topObj;  // the copy of the reward that flies
    Prop _reward;
    bool _isClick = false;
};

void SetHatPictures(Ref<Node> hat);                      // sets the pictures for the current stage
void NudgeArrow(Ref<Node> arrow, Point by = {-15, -9});  // shows the arrow with a looping nudge
