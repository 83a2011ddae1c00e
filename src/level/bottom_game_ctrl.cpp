#include "level/bottom_game_ctrl.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/views/level_stage.h"
#include "engine/base/random.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "level/game_data_mgr.h"
#include "rewards/prop_conf.h"
#include "shooting/ball_skill_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

const Registered<BottomGameCtrl> BottomGameCtrlClass("BottomGameCtrl");
const Operation<BottomGameCtrl> Operations[] = {{"MoveUpSound", &BottomGameCtrl::MoveUpSound},
                                                {"GameStartAniEnd", &BottomGameCtrl::GameStartAniEnd}};

constexpr const char* Badge = "BornBox/NumBg";  // the number on the cup

// Side by side between the board and the cup, where they stand out.
Point StartPlace(size_t place, size_t count) {
    constexpr float Height = -2.5f;
    static constexpr float places[][4] = {{0}, {-0.75f, 0.75f}, {-1.7f, 0, 1.5f}, {-0.75f, 0.75f, -2.4f, 2.4f}};
    const bool isKnown = count >= 1 && count <= std::size(places);
    return {isKnown ? places[count - 1][std::min(place, count - 1)] : 0, Height};
}

bool IsOneOf(PropID item, PropID booster, PropID endless) {
    return item == booster || item == endless;
}

}  // namespace

void BottomGameCtrl::MoveUpSound() {
    SoundBase::Play("game_shoot_moveup");
}

void BottomGameCtrl::GameStartAniEnd() {
    const std::vector<PropID>& chosen = GameDataMgr::Instance().UseProps();
    _flying = int(chosen.size());
    if (chosen.empty()) return JudgeReturnBall();
    _effectFlag = true;
    SoundBase::Play("game_use_boosts_1");
    const Action finish(this, &BottomGameCtrl::OnPlayFinish);
    for (size_t i = 0; i < chosen.size(); i++) {
        const Point start = StartPlace(i, chosen.size());
        if (IsOneOf(chosen[i], PropID::EnergyBooster, PropID::InfiniteEnergy)) {
            RandomSkill(MakeItem(PropID::EnergyBooster, start), finish);
        } else if (IsOneOf(chosen[i], PropID::FiveMovesBooster, PropID::InfiniteFiveMoves)) {
            FlyToMiddle(MakeItem(PropID::AddMove, start, 5), finish);
        } else if (IsOneOf(chosen[i], PropID::ThreeBallBooster, PropID::InfiniteThreeBall)) {
            FlyToMiddle(MakeItem(PropID::ThreeBallBooster, start), finish);
        } else {
            FlyToMiddle(MakeItem(PropID::ThreeMovesBooster, start), finish);
        }
    }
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

// What a returning player has saved up comes last.
void BottomGameCtrl::JudgeReturnBall() {
    const int balls = Cache.ReturnMoves;
    if (balls < 1) return LevelStage::Instance->GameStart();
    PlayFailAddMove(balls, {this, [balls] {
                                BornBoxMgr::Instance().InitAddBalls(balls);
                                BornBoxCtrl::Instance->UpdateRemainNum();
                                BornBoxCtrl::Instance->BottomNumShake();
                                LevelStage::Instance->GameStart();
                            }});
}

void BottomGameCtrl::PlayFailAddMove(int balls, Action then) {
    _effectFlag = true;
    FlyToMiddle(MakeItem(PropID::AddMove, StartPlace(0, 1), balls), std::move(then));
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
    const Point badge = node->Find(Badge)->WorldPosition();
    Sequence(item)
        .Append(Scale(item, 1, 1).Ease(Ease::OutBack))
        .AppendCall([] { SoundBase::Play("game_use_boosts_2"); })
        .Append(MoveWorld(item, badge, 0.6).Ease(Ease::InBack))
        .Join(Scale(item, 0.5f, 0.6).Ease(Ease::InBack))
        .Then(this, [this, item, then] {
            Arrive(item, std::exchange(_effectFlag, false), "game_use_boosts_3");
            then();
        });
}

void BottomGameCtrl::RandomSkill(Ref<Node> item, Action then) {
    GameBase& board = GameTypeMgr::Instance().GameModel();
    std::vector<Ref<BallSkillCtrl>> skills;
    for (const Ref<BallSkillCtrl>& skill : node->Find("SkillBg")->GetAllBelow<BallSkillCtrl>()) {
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
            GameTypeMgr::Instance().GameModel().EnergyToFill(skill->GetColorType());
            skill->ShowAddPowerAni();
            Arrive(item, true, "target_enter");
            then();
        });
}

void BottomGameCtrl::Arrive(Ref<Node> item, bool bursts, const char* sound) {
    SoundBase::Play(sound);
    item->Get<Sprite>()->SetEnabled(false);
    item->Find("NumTxt")->SetOn(false);
    item->Find("BuffHit")->SetOn(bursts);
    Wait(item, 1).Then([item] { item->Destroy(); });
}
