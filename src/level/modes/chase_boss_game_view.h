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

    // The events of its clips
    void BossBearJumpBegin() { _moment = Moment::JumpBegin; }
    void BossBearJumpEnd() { _moment = Moment::JumpEnd; }
    void BossBearDieEnd() { _moment = Moment::DieEnd; }
    void HitBossBearEnd();
    void BossThrowBall(size_t index);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    enum class Moment { None, JumpBegin, JumpEnd, DieEnd };

    void InitGame();
    void LookAbout(bool laughs);
    void MeshMoveBegin() { _isChangePar = true; }
    void MeshMoveEnd();
    void PlayBossBearHit();
    void SetBearPostion(std::function<void()> goOn);
    Routine EndRound();
    void ReadyToJump();
    Routine Jump();
    void ShowThrownBalls();
    Routine Pass(Moment moment);
    void FirstMissBoss();

    Part<Node> _bossAnimal{this, "BossAnimal"};
    Part<Animator> _bossBearAni{this, "BossAnimal/BossBear"};
    std::function<void()> _goOn;
    Ref<Node> _meshes;
    bool _isHurt = false;       // the hit of this round has been shown
    bool _hurtAniFlag = true;   // false while that clip plays
    bool _isChangePar = false;  // the board slides, and the bear must not sink onto the table with it
    double _lookTime = 5;       // idle seconds until its next gesture
    int _flyingBalls = 0;
    Moment _moment = Moment::None;
};
