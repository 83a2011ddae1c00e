#include "level_ui/role_controller.h"

#include "assets/aab_util.h"
#include "assets/role_define.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "foundation/saves/setting_data.h"
#include "foundation/tables/game_modes.h"
#include "level/main_game.h"
#include "level_ui/neighbours.h"

using namespace RoleDefine;

namespace {

const Registered<RoleController> RoleControllerClass("RoleController");

constexpr const char* Idle = GirlAcitonStandupt;
constexpr double LongestMood = 3.5;
constexpr float Outside = -18.9f, Inside = -10.3f;  // world y
constexpr int InFront = 71;                         // draw order: over the victory dimming
constexpr int CalmLevel = 31;                       // from this level on, only one cheer clip is used

// Never the same index twice in a row.
const std::string& ActionRandom(const std::vector<std::string>& clips, int& last) {
    std::vector<int> weights(clips.size(), 1);
    if (last >= 0 && last < std::ssize(clips)) weights[size_t(last)] = 0;
    last = LookRandom().Weighted(weights);
    return clips[size_t(last)];
}

bool ActionWipeBallHigh(const GameStatistics& round, const ModeInfo&) {
    return round.NormalWipeNum > 14;
}
bool ActionAddProgress(const GameStatistics& round, const ModeInfo&) {
    return round.AddProgress;
}
bool ActionGirlApplaud(const GameStatistics& round, const ModeInfo& mode) {
    return round.FlyLine > 4 || (mode.girlLikesDrops && round.DropNum >= 15);
}
bool ActionWipeBallNormal(const GameStatistics& round, const ModeInfo& mode) {
    return round.BassProgress || (mode.girlLikesWipes && (round.NormalWipeNum > 2 || round.DropNum > 2));
}
bool ActionSurprise(const GameStatistics& round, const ModeInfo& mode) {
    return mode.girlLikesWipes && round.NormalWipeNum == 0;
}
bool BossUseSkill(const GameStatistics& round, const ModeInfo&) {
    return round.BossUseSkill;
}

struct IGirlAction {
    bool (*IsTriggerAct)(const GameStatistics& round, const ModeInfo& mode);
    RoleActType reaction;
};
// By priority: the first rule that holds wins.
constexpr IGirlAction CheckAction[] = {
    {ActionWipeBallHigh, RoleActType::Cheer}, {ActionAddProgress, RoleActType::Cheer},
    {ActionGirlApplaud, RoleActType::Cheer},  {ActionWipeBallNormal, RoleActType::Like},
    {ActionSurprise, RoleActType::Surprise},  {BossUseSkill, RoleActType::Surprise}};

}  // namespace

RoleActType GetRoleActType(const GameStatistics& round, GameType mode) {
    for (const IGirlAction& rule : CheckAction) {
        if (rule.IsTriggerAct(round, InfoOf(mode))) return rule.reaction;
    }
    return RoleActType::None;
}

void RoleController::InitRole() {
    const Ref<Node> girl =
        AABUtil::InstantiateGamePrefab(Neighbours::getRoleName(), MainGame::Instance->fields.GameRoot);
    if (girl) girl->Get<RoleController>()->ShowRoleOnOff();
}

void RoleController::OnCreate() {
    _skins->Wear(Neighbours::getClothesName());
    _girl->ended.Add({this, &RoleController::OnClipEnd});
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &RoleController::OnRoundEnd});
    EnumEvent::Register(EventDefine::GameFail, {this, &RoleController::OnGameFail});
    EnumEvent::Register(EventDefine::GameVictory, {this, &RoleController::OnGameVictory});
    EnumEvent::Register(EventDefine::RoleOnOff, {this, &RoleController::ShowRoleOnOff});
}

void RoleController::OnStart() {
    const float restY = Inside - (MainGame::GameBottomHeight() - 150) / 100;
    node->SetWorldPosition({node->WorldPosition().x, Outside});
    MoveWorldY(node, restY, 0.5).Ease(Ease::OutBack).Then(this, [this] { PlayMood(RoleMood::Greet, GirlAcitonGreet); });
}

void RoleController::ShowRoleOnOff() {
    node->SetOn(Setting().RoleFlag);
    if (node->IsOn() && _curRole != RoleMood::VictoryCheer) PlayStandupt();
}

// --- Moods

void RoleController::PlayStandupt() {
    _return.Kill();
    if (_curRole == RoleMood::VictoryCheer) return;
    _curRole = RoleMood::Standupt;
    _girl->Play(Idle, {.loop = true});
}

void RoleController::PlayMood(RoleMood mood, const std::string& clip) {
    _return.Kill();
    _return = Wait(this, LongestMood).Then(this, &RoleController::PlayStandupt);
    _curRole = mood;
    _girl->Play(clip, {.loop = false});
}

void RoleController::OnClipEnd(const std::string&) {
    if (_curRole != RoleMood::Standupt) PlayStandupt();
    if (_curRole == RoleMood::VictoryCheer) _girl->Play(GirlAcitonCheer3, {.loop = true});
}

void RoleController::PlayRoleAciton(RoleActType action) {
    switch (action) {
        case RoleActType::Surprise:
            return PlayMood(RoleMood::Surprise, ActionRandom(fields.SurpriseArrayStr, _lastSurpriseRandom));
        case RoleActType::Cheer: {
            const std::vector<std::string>& cheers = fields.CheerArrayStr;
            const bool isCalm = GameTypeMgr::Instance().GameModel().Level().Id >= CalmLevel;
            return PlayMood(RoleMood::Cheer, isCalm ? cheers.back() : ActionRandom(cheers, _lastLikeRandom));
        }
        case RoleActType::Like:
            return PlayMood(RoleMood::Like, ActionRandom(fields.LikeArrayStr, _lastLikeRandom));
        default:
            return;
    }
}

void RoleController::OnRoundEnd() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const GameStatistics round = std::exchange(GameTypeMgr::Instance().GameModel().Statistics, {});
    if (_curRole == RoleMood::Standupt) PlayRoleAciton(GetRoleActType(round, game.CurGameType()));
}

void RoleController::OnGameFail() {
    PlayMood(RoleMood::Surprise, GirlAcitonSurprise);
}

void RoleController::OnGameVictory() {
    _return.Kill();
    _curRole = RoleMood::VictoryCheer;
    node->order = InFront;
    _girl->Play(GirlAcitonCheer2, {.loop = false});
}
