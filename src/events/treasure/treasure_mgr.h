// The garden's scenery: the gate and the treasure box in front of it, with their animations.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class TreasureMgr final : public Component {
public:
    static inline Ref<TreasureMgr> Instance;

    Ref<Node> BoxAnchor() const { return _aniBox; }
    void CreateTreasureBox();  // replaces the displayed box with the current tier's
    void HideCurGift();        // while the popup opens it
    void SwicthGiftShow() { Run(JumpGift()); }
    void JumpAniEventFinish();
    void GiftDownScale();
    void GiftUpScale();

    void OnCreate() override;
    void OnEnable() override;

    // Not called by the game
    void GiftShake();

private:
    Routine JumpGift();

    Part<Node> _aniBox{this, "Ani_Box"}, _light{this, "LightLoop"}, _sparks{this, "FX_UI_CoinSparks"};
    Part<Clips> _gateAni{this, ""};
    Ref<Node> _curGift;
};
