// The bear on the board: staggers when balls under it go, jumps to another place, throws things when it is left alone,
// and is beaten in the end. The round ends when it stands still.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/part.h"

class Animator;

class ChaseBossGameView : public Component {
public:
    struct Fields {
        std::vector<Ref<Node>> ballFlyPath;    // a hand, and where what it throws bends to both sides
        std::vector<Ref<Node>> FlyBallSprite;  // what it throws
    } fields;

    // Its clips tell how far they are.
    enum class Moment { None, HitEnd, JumpBegin, JumpEnd, DieEnd };
    void Reach(Moment moment) { _moment = moment; }
    void BossThrowBall(size_t index);

    void OnCreate() override;

private:
    void InitGame();
    Routine LookAbout();
    void PlayBossBearHit();
    void SetBearPostion(std::function<void()> goOn);
    Routine EndRound();
    Routine Jump();
    Routine Pass(Moment moment);
    void FirstMissBoss();

    Part<Node> _bossAnimal{this, "BossAnimal"};
    Part<Animator> _bossBearAni{this, "BossAnimal/BossBear"};
    std::function<void()> _goOn;
    int _bossPos = -1, _bossHp = 0;  // shown
    bool _isHurt = false;            // in this round
    Moment _moment = Moment::None;
};
