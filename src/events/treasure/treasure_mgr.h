// The garden itself: its gate, and before it the box that the keys fill.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class TreasureMgr final : public Component {
public:
    static inline Ref<TreasureMgr> Instance;

    Ref<Node> BoxPlace() const { return _aniBox; }
    void HideCurGift();        // it is being opened
    Routine SwicthGiftShow();  // the next one drops in. For co_await: over when it stands there
    void GiftDownScale() { ScaleBox(0.65f); }
    void GiftUpScale() { ScaleBox(0.75f); }
    void JumpAniEventFinish() { _isStanding = true; }

    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowBox();
    void ScaleBox(float scale);

    Part<Node> _aniBox{this, "Ani_Box"};
    Part<Clips> _gateAni{this, ""};
    Ref<Node> _curGift;
    bool _isStanding = false;
};
