#include "level/bottom_game_ctrl.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/board_hosts.h"
#include "board/model.h"
#include "board/views/level_stage.h"
#include "engine/base/random.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_conf.h"
#include "level/run/game_data_mgr.h"
#include "shooting/ball_skill_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

const Registered<BottomGameCtrl> BottomGameCtrlClass("BottomGameCtrl");
const Operation<BottomGameCtrl> BottomGameCtrlOperations[] = {{"MoveUpSound", &BottomGameCtrl::MoveUpSound},
                                                              {"GameStartAniEnd", &BottomGameCtrl::GameStartAniEnd}};

}  // namespace

void BottomGameCtrl::MoveUpSound() {
    SoundBase::Play("game_shoot_moveup");
}

const char* BottomGameCtrl::GetBuyMoveIconStr(int moves) {
    return moves == 10 ? "props_icon_001" : moves == 15 ? "props_icon_002" : "main_icon_016";
}

// Side by side in the middle of the screen, in the order in which the boosters were chosen.
Point BottomGameCtrl::GetStartPos(PropID booster) const {
    static constexpr float offsets[][4] = {{0}, {-0.75f, 0.75f}, {-1.7f, 0, 1.5f}, {-0.75f, 0.75f, -2.4f, 2.4f}};
    if (_curUsePropNum < 1 || _curUsePropNum > std::size(offsets)) return {};
    const GameDataMgr& attempt = GameDataMgr::Instance();
    const size_t index = attempt.GetUsePropIndex(attempt.HasUseProp(booster) ? booster : PropIdHomologous(booster));
    return {offsets[_curUsePropNum - 1][std::min(index, _curUsePropNum - 1)], 0};
}

void BottomGameCtrl::GameStartAniEnd() {
    constexpr PropID kinds[] = {PropID::EnergyBooster, PropID::FiveMovesBooster, PropID::ThreeBallBooster,
                                PropID::ThreeMovesBooster};
    _curUsePropNum = GameDataMgr::Instance().GetUsePropNum();
    _flying = int(std::ranges::count_if(kinds, IsChosen));
    if (_flying == 0) return JudgeReturnBall();
    _effectFlag = true;
    SoundBase::Play("game_use_boosts_1");
    if (IsChosen(PropID::EnergyBooster)) PlayRandEnergy();
    if (IsChosen(PropID::FiveMovesBooster)) PlayFiveMove({this, &BottomGameCtrl::OnPlayFinish}, 5);
    if (IsChosen(PropID::ThreeBallBooster)) PlayBooster(PropID::ThreeBallBooster);
    if (IsChosen(PropID::ThreeMovesBooster)) PlayBooster(PropID::ThreeMovesBooster);
}

void BottomGameCtrl::PlayRandEnergy() {
    const Ref<Node> item = MakeItem(PropID::EnergyBooster, GetStartPos(PropID::EnergyBooster));
    RandomSkill(item, {this, &BottomGameCtrl::OnPlayFinish});
}

void BottomGameCtrl::PlayBooster(PropID booster) {
    FlyToMiddle(MakeItem(booster, GetStartPos(booster)), {this, &BottomGameCtrl::OnPlayFinish});
}

void BottomGameCtrl::OnPlayFinish() {
    if (--_flying > 0) return;
    BornBoxMgr& supply = BornBoxMgr::Instance();
    const int before = supply.GetRemainNum();
    supply.AddBallQueueSize();
    BornBoxCtrl& launcher = *BornBoxCtrl::Instance;
    launcher.UpdateRemainNum();
    if (supply.MaxBabyNum() == 3) {
        launcher.OnPlayBall2_3();
    } else if (supply.GetRemainNum() > before) {
        launcher.BottomNumShake();
    }
    JudgeReturnBall();
}

// The extra balls from a returning player's gift fly in last.
void BottomGameCtrl::JudgeReturnBall() {
    const int balls = Cache.ReturnMoves;
    if (balls < 1) return LevelStage::Instance->GameStart();
    _effectFlag = true;
    PlayFiveMove({this,
                  [balls] {
                      BornBoxMgr::Instance().AddBallByQueueSize(balls);
                      BornBoxCtrl::Instance->UpdateRemainNum();
                      BornBoxCtrl::Instance->BottomNumShake();
                      LevelStage::Instance->GameStart();
                  }},
                 balls);
}

void BottomGameCtrl::PlayFailAddMove(int balls, Action then) {
    _effectFlag = true;
    _curUsePropNum = 1;
    PlayFiveMove(std::move(then), balls);
}

void BottomGameCtrl::PlayFiveMove(Action then, int balls) {
    FlyToMiddle(MakeItem(PropID::AddMove, GetStartPos(PropID::FiveMovesBooster), balls), std::move(then));
}

void BottomGameCtrl::FillEnergy(EColorType color) {
    Model().EnergyToFill(color);
    for (const Ref<BallSkillCtrl>& skill : node->GetAllBelow<BallSkillCtrl>()) {
        if (skill->GetColorType() == color && skill->IsShowSkill()) skill->ShowAddPowerAni();
    }
}

void BottomGameCtrl::PlayRandEneryByPos(Point position) {
    RandomSkill(MakeItem(PropID::EnergyBooster, position), {});
}

// --- The flights

Ref<Node> BottomGameCtrl::MakeItem(PropID item, Point position, int balls) {
    const Ref<Node> made = AABUtil::InstantiateGamePrefab("FX_Energy", node);
    made->SetWorldPosition(position);
    made->SetScale(0);
    made->Get<Sprite>()->SetPicture("Icon/" + ConfigMgr::Get<PropConf>().GetBigIconName(item));
    const Ref<Node> number = made->Find("NumTxt");
    number->SetOn(balls > 0);
    number->Get<Text>()->SetText("+" + std::to_string(balls));
    return made;
}

void BottomGameCtrl::FlyToMiddle(Ref<Node> item, Action then) {
    const Point badge = _countBadge->WorldPosition();
    Sequence(item)
        .Append(Scale(item, 1, 1).Ease(Ease::OutBack))
        .AppendCall([] { SoundBase::Play("game_use_boosts_2"); })
        .Append(MoveWorld(item, badge, 0.6).Ease(Ease::InBack))
        .Join(Scale(item, 0.5f, 0.6).Ease(Ease::InBack))
        .Then(this, [this, item, then] {
            PlayHitEffect(item, std::exchange(_effectFlag, false), "game_use_boosts_3");
            then();
        });
}

void BottomGameCtrl::RandomSkill(Ref<Node> item, Action then) {
    GameBase& board = Model();
    std::vector<Ref<BallSkillCtrl>> skills;
    for (const Ref<BallSkillCtrl>& skill : _skillButtons->GetAllBelow<BallSkillCtrl>()) {
        if (skill->IsShowSkill() && !board.IsEnergyFull(skill->GetColorType())) skills.push_back(skill);
    }
    if (skills.empty()) {
        item->Destroy();
        return then();
    }
    const Ref<BallSkillCtrl> skill = skills[size_t(BoardRandom().Below(int(skills.size())))];
    Sequence(item)
        .Append(Scale(item, 1, 0.5).Ease(Ease::OutBack))
        .Append(MoveWorld(item, skill->FullGo()->WorldPosition(), 1).Ease(Ease::InBack))
        .Join(Scale(item, 0.5f, 1).Ease(Ease::InBack))
        .Then(this, [this, item, skill, then] {
            FillEnergy(skill->GetColorType());
            PlayHitEffect(item, true, "target_enter");
            then();
        });
}

void BottomGameCtrl::PlayHitEffect(Ref<Node> item, bool bursts, const char* sound) {
    SoundBase::Play(sound);
    item->Get<Sprite>()->SetEnabled(false);
    for (const char* part : {"Plate", "NumTxt"}) item->Find(part)->SetOn(false);
    item->Find("BuffHit")->SetOn(bursts);
    Wait(item, 1).Then([item] { item->Destroy(); });
}
