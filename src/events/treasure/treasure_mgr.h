// The garden itself: its gate, and before it the box that the keys fill.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class TreasureMgr final : public Component {
public:
    static inline Ref<TreasureMgr> Instance;

    Ref<Node> BoxPlace() const { return _aniBox; }
    void CreateTreasureBox();  // that of the present tier, in place of the one shown
    void HideCurGift();        // it is being opened
    void SwicthGiftShow() { Run(JumpGift()); }
    void JumpAniEventFinish();
    void GiftDownScale();
    void GiftUpScale();
    void GiftShake();

    void OnCreate() override;
    void OnEnable() override;

private:
    Routine JumpGift();

    Part<Node> _aniBox{this, "Ani_Box"};
    Part<Clips> _gateAni{this, ""};
    Ref<Node> _curGift;
};
