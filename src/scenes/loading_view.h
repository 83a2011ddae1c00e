#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

// The curtain between two scenes. It is closed whenever it is switched on.
class LoadingView final : public Component {
public:
    void PlayStartAni();  // it falls
    void PlayEndAni();    // it rises, once the pictures behind it are there
    bool IsClosed() const { return node->IsActive() && !_animator->IsPlaying() && !_rising; }

    void OnEnable() override;
    void OnStartEndClip();
    void OnEndFinishClip();

private:
    Routine Rise();
    Part<Animator> _animator{this, ""};
    Part<Node> _touchBlock{this, "TouchBlock"};
    RoutineHandle _rising;
};
