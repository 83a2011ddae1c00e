// What the home shows when something was achieved: a piece being built, a finished room, a new one. The player looks
// on.
#pragma once
#include "engine/scene/part.h"

class BuildShow final : public Component {
public:
    static inline Ref<BuildShow> Instance;  // of the home

    // Of a finished room. Then the celebration, the room built once more, and the player goes on.
    void OpenGift();
    void PlayStartBuild() { Run(ShowNewArea()); }  // sparks, then perhaps the review prompt

    void OnCreate() override { Instance = this; }
    void OnStart() override;

private:
    void GrantGift();
    Routine ShowTask();
    Routine ShowArea();
    Routine ShowNewArea();

    Part<Node> _continue{this, "Continue"};
    bool _isCelebrated = false;
};
