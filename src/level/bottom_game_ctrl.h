// The launcher's table comes in; then the boosters that were chosen for the level fly to what they change, and play may
// begin.
#pragma once
#include "board/pieces/ball_types.h"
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
    void FillEnergy(EColorType color);        // at once, and its button shows it

    static const char* GetBuyMoveIconStr(int moves);  // the picture of a pack of moves

private:
    Point GetStartPos(PropID booster) const;
    void PlayRandEnergy();
    void PlayFiveMove(Action then, int balls);
    void PlayBooster(PropID booster);  // three balls or three moves
    Ref<Node> MakeItem(PropID item, Point position, int balls = 0);
    void FlyToMiddle(Ref<Node> item, Action then);
    void RandomSkill(Ref<Node> item, Action then);
    void PlayHitEffect(Ref<Node> item, bool bursts, const char* sound);
    void OnPlayFinish();
    void JudgeReturnBall();

    size_t _curUsePropNum = 0;  // flights that start side by side
    int _flying = 0;            // boosters on their way
    bool _effectFlag = false;   // the first one that arrives bursts
};
