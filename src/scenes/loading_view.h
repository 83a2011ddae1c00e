#pragma once
#include "engine/scene/component.h"

// The curtain between two scenes. It is closed whenever it is switched on.
class LoadingView final : public Component {
public:
    void OnEnable() override;
    void PlayEndAni();       // it rises
    void OnEndFinishClip();  // it has risen

private:
    std::string _end;  // the state in which it rises
};
