// What fills the home scene: the pager, or a room's replay in its place.
#pragma once
#include "engine/scene/node.h"

class HomePager {
public:
    bool Create(Ref<Node> canvas);  // false if it can't be loaded
    void SetOn(bool on);
    void SetTouchMoveEnable(bool enable);

private:
    Ref<Node> _mainView;
};

class ReplayPanel {
public:
    Ref<Node> GetReplayGo(Ref<Node> canvas);
    void ShowReplay(Ref<Node> canvas, HomePager& pager);
    void CloseReplay(HomePager& pager);

private:
    Ref<Node> _replayGo;
};
