#include "level/modes/chase_boss_game_view.h"

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "level/main_game.h"
#include "level/modes/chase_boss_game_mold.h"

// Receives the clip events of the bear.
class BossBearCtrl final : public Component {
public:
    void BossJumpBegin() { View().BossBearJumpBegin(); }
    void BossJumpEnd() { View().BossBearJumpEnd(); }
    void BossDieEnd() { View().BossBearDieEnd(); }
    template <size_t Index>
    void Throw() {
        View().BossThrowBall(Index);
    }
    void HitBossEnd() { View().HitBossBearEnd(); }
    void BossDieBoom() { SoundBase::Play("game_skill_red"); }

private:
    ChaseBossGameView& View() const { return *node->GetAbove<ChaseBossGameView>(); }
};

namespace {

using Act = ChaseBossGameMold::Act;
const Registered<ChaseBossGameView> ChaseBossGameViewClass("ChaseBossGameView");
const Registered<BossBearCtrl> BearClass("BossBearCtrl");
const Operation<BossBearCtrl> BossBearCtrlOperations[] = {
    {"HitBossEnd", &BossBearCtrl::HitBossEnd},   {"BossJumpBegin", &BossBearCtrl::BossJumpBegin},
    {"BossJumpEnd", &BossBearCtrl::BossJumpEnd}, {"BossDieEnd", &BossBearCtrl::BossDieEnd},
    {"BossThrowBall1", &BossBearCtrl::Throw<0>}, {"BossThrowBall2", &BossBearCtrl::Throw<1>},
    {"BossThrowBall3", &BossBearCtrl::Throw<2>}, {"BossDieBoom", &BossBearCtrl::BossDieBoom},
};

constexpr double ClipTimeout = 3, BossFlyTime = 0.8, LongestJump = 2;
constexpr float JumpSpeed = 13, LowestY = -2;

ChaseBossGameMold& BossMold() {
    return static_cast<ChaseBossGameMold&>(Model());
}

}  // namespace

void ChaseBossGameView::OnCreate() {
    EnumEvent::Register(EventDefine::InitGameDic, {this, &ChaseBossGameView::InitGame});
    EnumEvent::Register(EventDefine::GameSmallRoundDrop, {this, &ChaseBossGameView::PlayBossBearHit});
    BossMold().EndRoundEvent = {this, &ChaseBossGameView::SetBearPostion};
    MainGame::Instance->MeshMoveBegin.Add({this, &ChaseBossGameView::MeshMoveBegin});
    MainGame::Instance->MeshMoveEnd.Add({this, &ChaseBossGameView::MeshMoveEnd});
    _meshes = node->Parent();
    InitGame();
}

void ChaseBossGameView::InitGame() {
    const int cell = BossMold().BossPos();
    _bossAnimal->SetOn(cell >= 0);
    if (cell >= 0) _bossAnimal->SetWorldPosition(CreateBall::Instance->GetSquareByIndex(cell));
}

void ChaseBossGameView::OnLateFrame() {
    if (!_bossAnimal->IsOn()) return;
    if (_isChangePar && _bossAnimal->WorldPosition().y <= LowestY) {
        _isChangePar = false;
        node->SetParent(MainGame::Instance->fields.GameRoot, Keep::World);
    }
    if (_bossBearAni->Current() != "Ani_BossBear_Idle" || (_lookTime -= GameTime().delta) > 0) return;
    _lookTime = LookRandom().Real(6, 9);
    LookAbout(LookRandom().Below(2));
}

void ChaseBossGameView::MeshMoveEnd() {
    _isChangePar = false;
    if (node->Parent() != _meshes.Get()) node->SetParent(_meshes, Keep::World);
}

void ChaseBossGameView::LookAbout(bool laughs) {
    _bossBearAni->Play(laughs ? "Ani_BossBear_Look" : "Ani_BossBear_TurnHead");
    if (laughs && GameTypeMgr::Instance().GameState() != GameState::GameFail) SoundBase::Play("target_laugh");
}

void ChaseBossGameView::PlayBossBearHit() {
    if (_isHurt || !BossMold().IsBossHurt()) return;
    _isHurt = true;
    _hurtAniFlag = false;
    SoundBase::Play("target_hit");
    _bossBearAni->Play(LookRandom().Below(2) ? "Ani_BossBear_Hit01" : "Ani_BossBear_Hit02");
}

void ChaseBossGameView::HitBossBearEnd() {
    _hurtAniFlag = true;
    if (_isHurt) _bossBearAni->Play("Ani_BossBear_Idle_1");  // dazed until the round ends
}

// --- The end of the round

void ChaseBossGameView::SetBearPostion(std::function<void()> goOn) {
    const Act act = BossMold().RoundAct();
    if (act == Act::Tosses || act == Act::Flees) {
        _goOn = std::move(goOn);
        Run(EndRound());
        return;
    }
    if (act == Act::Appears) {
        InitGame();
        ShowThrownBalls();
    } else if (_bossAnimal->IsOn()) {
        FirstMissBoss();
    }
    goOn();
}

void ChaseBossGameView::FirstMissBoss() {
    if (BossMold().SkillCD() == ChaseBossGameMold::RoundsToSkill - 1) {
        _bossBearAni->Play("Ani_BossBear_IdleToToss");
    } else if (_bossBearAni->Current() == "Ani_BossBear_Idle") {
        LookAbout(true);
    }
}

Routine ChaseBossGameView::EndRound() {
    MainGame& stage = *MainGame::Instance;
    _isHurt = false;
    const double deadline = GameTime().now + ClipTimeout;
    while (!_hurtAniFlag && GameTime().now < deadline) co_await NextFrame();
    bool tosses = BossMold().RoundAct() == Act::Tosses;
    while (BossMold().IsFlying()) {
        _lastEvent = ClipEvent::None;
        if (std::exchange(tosses, false)) {
            _bossBearAni->Play("Ani_BossBear_Toss");  // the clip continues into the jump
        } else {
            ReadyToJump();
        }
        co_await WaitForClipEvent(ClipEvent::JumpBegin);
        co_await Jump();
        while (_flyingBalls > 0) co_await NextFrame();
        ShowThrownBalls();
        stage.Run(stage.TierDropUpBall());
        co_await stage.SettleBoard();
        stage.DestroyBallLockElem();
        BossMold().FlyEndAction();
    }
    co_await stage.EndStandby();
    if (BossMold().GetCurBossHp() > 0) {
        LogGame("WaitBeforeMoveEnd????");
        co_await stage.SettleBoard();
    } else {
        _bossBearAni->Play("Ani_BossBear_Die");
        co_await WaitForClipEvent(ClipEvent::DieEnd);
        _bossAnimal->SetOn(false);
    }
    std::exchange(_goOn, {})();
}

void ChaseBossGameView::ReadyToJump() {
    _bossBearAni->Play("Ani_BossBear_ReadyToJump");
    SoundBase::Play("target_jump");
}

// Syncs the replaced balls that no throw animation has delivered.
void ChaseBossGameView::ShowThrownBalls() {
    for (const auto& [cell, id] : BossMold().ReplaceList()) MainGame::Instance->ReplaceBallBase(cell);
}

// Times out, so that a clip without the event cannot stall the round.
Routine ChaseBossGameView::WaitForClipEvent(ClipEvent event) {
    const double deadline = GameTime().now + ClipTimeout;
    co_await Until([this, event, deadline] { return _lastEvent == event || GameTime().now >= deadline; });
}

Routine ChaseBossGameView::Jump() {
    if (BossMold().BossPos() >= 0) {
        const Point to = CreateBall::Instance->GetSquareByIndex(BossMold().BossPos());
        const double seconds = std::min<double>(Distance(_bossAnimal->WorldPosition(), to) / JumpSpeed, LongestJump);
        co_await MoveWorld(_bossAnimal.Get(), to, seconds).Ease(Ease::Linear);
    }
    SoundBase::Play("target_fall");
    _bossBearAni->Play("Ani_BossBear_JumpEnd");
    co_await WaitForClipEvent(ClipEvent::JumpEnd);
}

void ChaseBossGameView::BossThrowBall(size_t index) {
    const OrderedMap<int, int>& thrown = BossMold().ReplaceList();
    if (index >= thrown.size() || index >= fields.FlyBallSprite.size()) return;
    const auto& [cell, id] = *std::next(thrown.begin(), std::ptrdiff_t(index));
    const Ref<Node> thing = fields.FlyBallSprite[index];
    if (const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id)) {
        thing->Get<Sprite>()->SetPicture(SpriteAtlasMgr::GetGameSprite(config->Sp()));
    }
    SoundBase::Play("target_throw");
    _flyingBalls++;
    thing->SetOn(true);
    thing->pictureOrder = 100;
    thing->SetScale(0.7f);
    thing->SetWorldPosition(fields.ballFlyPath[0]->WorldPosition());
    Scale(thing, 1, BossFlyTime);
    const Point high = fields.ballFlyPath[index % 2 ? 2 : 1]->WorldPosition();
    MoveWorldAlong(thing, {high, CreateBall::Instance->GetSquareByIndex(cell)}, BossFlyTime)
        .AtPoint(this, [thing](int) { thing->pictureOrder = 140; })
        .Then(this, [this, thing, cell = cell] {
            _flyingBalls--;
            GameResMgr::PlayEffectAt(*thing, ParticlePools::Instance->GetParticleEffect("FX_Base_Fall"));
            thing->SetOn(false);
            MainGame::Instance->ReplaceBallBase(cell);
        });
}
