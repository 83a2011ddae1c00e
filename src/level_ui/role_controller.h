// The girl beside the launcher. After each round she shows what she thinks of it.
#pragma once
#include <vector>

#include "board/game_statistics.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/skins.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "foundation/level_conf.h"

enum class RoleActType { None, Like, Cheer, Surprise };
RoleActType GetRoleActType(const RoundStatistics& round, GameType mode);

class RoleController final : public Component {
public:
    static void Enter();  // she comes into the level's scene, unless the player doesn't want her

    void OnCreate() override;
    void OnStart() override;

private:
    enum class RoleMood { Standupt, Busy, VictoryCheer };
    void PlayStandupt();
    void PlayMood(const char* clip);
    void PlayRoleAciton(RoleActType action);
    void OnClipEnd(const std::string& clip);
    void OnRoundEnd();
    void OnGameFail();
    void OnGameVictory();
    void OnRoleOnOff();

    Part<Clips> _girl{this, "Girl"};
    Part<Skins> _skins{this, "Girl"};
    Tween _return;
    RoleMood _curRole = RoleMood::Standupt;
    int _lastLikeRandom = -1, _lastSurpriseRandom = -1;
};
