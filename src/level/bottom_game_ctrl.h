// The launcher's table comes in; then the boosters that were chosen for the level fly to what they change, and play may
// begin.
#pragma once
#include "engine/clips/tween.h"
#include "engine/scene/component.h"

enum class PropID;

class BottomGameCtrl : public Component {
public:
    // The table's clip calls these
    void MoveUpSound();
    void GameStartAniEnd();

    // After a defeat: balls that were bought or given fly to the cup; calls back when they are there.
    void PlayFailAddMove(int balls, Action then);
    void PlayRandEneryByPos(Point position);  // an energy booster fills a colour

private:
    Ref<Node> MakeItem(PropID item, Point position, int balls = 0);
    void FlyToMiddle(Ref<Node> item, Action then);
    void RandomSkill(Ref<Node> item, Action then);
    void Arrive(Ref<Node> item, bool bursts, const char* sound);
    void OnPlayFinish();
    void JudgeReturnBall();

    int _flying = 0;           // boosters on their way
    bool _effectFlag = false;  // the first one that arrives bursts
};
