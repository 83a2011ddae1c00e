// The curtain (loading screen) between two scenes. It is closed whenever it is activated.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "ui/input_block.h"

Routine PicturesReady();  // waits until the scene's textures are loaded, at most a second

class LoadingView final : public Component {
public:
    void PlayStartAni();  // drops it
    void PlayEndAni();    // raises it once the textures behind it are loaded, or after a second
    bool IsClosed() const { return node->IsActive() && !_animator->IsPlaying() && !_rising; }

    void OnEnable() override;
    void OnDisable() override { _backKey.Release(); }
    void OnStartEndClip();
    void OnEndFinishClip();

private:
    Routine Rise();
    Part<Animator> _animator{this, ""};
    Part<Node> _touchBlock{this, "TouchBlock"};
    RoutineHandle _rising;
    InputBlock _backKey;  // until it has risen
};
