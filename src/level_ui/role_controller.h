// Animates the girl beside the launcher. She reacts to the result of each round.
#pragma once
#include <vector>

#include "board/game_statistics.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/skins.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "foundation/tables/level_conf.h"

enum class RoleActType { None, Like, Cheer, Surprise };
RoleActType GetRoleActType(const GameStatistics& round, GameType mode);

class RoleController final : public Component {
public:
    struct Fields {
        std::vector<std::string> LikeArrayStr = {"girl_base_like01", "girl_base_applaud01", "girl_base_applaud02",
                                                 "girl_base_excited01"};
        std::vector<std::string> CheerArrayStr = {"girl_base_like01", "girl_base_applaud01", "girl_base_applaud02",
                                                  "girl_base_excited01", "girl_base_cheer01"};
        std::vector<std::string> SurpriseArrayStr = {"girl_base_surprise01", "girl_base_surprise02",
                                                     "girl_base_surprise03", "girl_base_mistake01"};
    } fields;

    static void InitRole();  // adds her to the level scene; inactive if she is off in the settings

    void OnCreate() override;
    void OnStart() override;

private:
    enum class RoleMood { Greet, Standupt, Cheer, VictoryCheer, Like, Surprise };
    void PlayStandupt();
    void PlayMood(RoleMood mood, const std::string& clip);
    void PlayRoleAciton(RoleActType action);
    void OnClipEnd(const std::string& clip);
    void OnRoundEnd();
    void OnGameFail();
    void OnGameVictory();
    void ShowRoleOnOff();

    Part<Clips> _girl{this, "Girl"};
    Part<Skins> _skins{this, "Girl"};
    Tween _return;
    RoleMood _curRole = RoleMood::Standupt;
    int _lastLikeRandom = -1, _lastSurpriseRandom = -1;  // the first is shared by likes and cheers
};
