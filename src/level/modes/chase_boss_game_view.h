// View of the boss (the bear): hit, jump, throw and defeat animations. It delays the end of the round until they have
// finished.
#pragma once
#include <functional>
#include <vector>

#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class ChaseBossGameView : public Component {
public:
    struct Fields {
        std::vector<Ref<Node>> ballFlyPath;    // the hand, then a waypoint for each side
        std::vector<Ref<Node>> FlyBallSprite;  // sprites of the thrown balls
    } fields;

    // Clip events
    void BossBearJumpBegin() { _lastEvent = ClipEvent::JumpBegin; }
    void BossBearJumpEnd() { _lastEvent = ClipEvent::JumpEnd; }
    void BossBearDieEnd() { _lastEvent = ClipEvent::DieEnd; }
    void HitBossBearEnd();
    void BossThrowBall(size_t index);

    void OnCreate() override;
    void OnLateFrame() override;

private:
    enum class ClipEvent { None, JumpBegin, JumpEnd, DieEnd };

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
    Routine WaitForClipEvent(ClipEvent event);
    void FirstMissBoss();

    Part<Node> _bossAnimal{this, "BossAnimal"};
    Part<Animator> _bossBearAni{this, "BossAnimal/BossBear"};
    std::function<void()> _goOn;
    Ref<Node> _meshes;
    bool _isHurt = false;       // the hit of this round has been shown
    bool _hurtAniFlag = true;   // false while that clip plays
    bool _isChangePar = false;  // the board is scrolling; reparent the bear before it sinks onto the table
    double _lookTime = 5;       // idle seconds until its next gesture
    int _flyingBalls = 0;
    ClipEvent _lastEvent = ClipEvent::None;
};
