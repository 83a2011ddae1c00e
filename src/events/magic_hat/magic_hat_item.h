// One of the four hats on its table. The screen says what it hides, and when that comes out.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "engine/ui/button.h"
#include "rewards/prop.h"

class MagicHatItem final : public Component {
public:
    Listeners<>& OnPress() { return _openBtn->onClick; }
    bool IsOpen() const { return _isOpen; }  // nothing more can come out
    bool IsJoker() const { return _isJoker; }
    const Prop& Reward() const { return _reward; }

    void SetMagicHatProp(PropID id, int num) { _reward = {id, num}; }
    void SetJoker() { _isJoker = true; }
    void ShowPopReward(bool isPicked);  // what it hides comes out; grey when another hat was picked
    Ref<Node> TakeReward();             // out of it, to fly away

    void Close();                // as it stands before a pick, with nothing in it, in the looks of the stage
    void MagicHatItemAniIdle();  // goes on waiting
    void JumpIn();               // a closed one
    void JumpOut();              // takes back what came out, and goes. Its table stays
    void HideMagicHat();         // has gone
    void MoveIn(Point to);       // with its table
    void ShowGuideArrow(bool isShown);

    // Called by its clips
    void ShowWhichEar() { ShowEar(true); }
    void HideWhichEar() { ShowEar(false); }
    void PlayJumpInSound();

    void OnCreate() override;

private:
    void ShowEar(bool isShown);
    void Tint(float light);
    void HideInside();
    Routine PopReward(bool isPicked);
    Routine HideReward();

    Part<Button> _openBtn{this, "OpenBtn"};
    Part<Clips> _itemAni{this, ""}, _tableAni{this, "Table"}, _effAni{this, "Hatroot/Eff"};
    Part<Clips> _jokerAni{this, "Hatroot/Joker"}, _rewardRootAni{this, "RewardRoot"};
    Part<Node> _hatroot{this, "Hatroot"}, _shadow{this, "Shadow"}, _guideArrow{this, "GuideArrow"};
    Prop _reward;
    bool _isOpen = false, _isJoker = false, _isAway = false;
};

void DressMagicHat(Ref<Node> hat, int magicHatLevel);  // the pictures of the level's stage
void PointAt(Ref<Node> arrow);                         // shows an arrow that nudges
