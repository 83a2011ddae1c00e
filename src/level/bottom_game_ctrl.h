// The launcher's table at the bottom of the screen. After it slides in, the chosen boosters fly to their targets and
// play begins.
#pragma once
#include "board/pieces/ball_types.h"
#include "engine/clips/tween.h"
#include "engine/scene/component.h"
#include "engine/scene/part.h"

enum class PropID;

class BottomGameCtrl : public Component {
public:
    // Clip events of the table
    void MoveUpSound();
    void GameStartAniEnd();

    // After a defeat: flies the extra balls to the cup and calls back on arrival.
    void PlayFailAddMove(int balls, Action then);
    void PlayRandEneryByPos(Point position);  // an energy booster fills a colour
    void FillEnergy(EColorType color);        // instantly, and animates its button

    // Not called by the game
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

    Part<Node> _countBadge{this, "BornBox/NumBg"}, _skillButtons{this, "SkillBg"};
    size_t _curUsePropNum = 0;  // icons that start side by side
    int _flying = 0;            // boosters in flight
    bool _effectFlag = false;   // only the first arrival plays the burst effect
};
