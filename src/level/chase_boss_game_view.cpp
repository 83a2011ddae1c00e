#include "level/chase_boss_game_view.h"

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "board/game_type.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "level/chase_boss_game_mold.h"
#include "level/main_game.h"

// On the bear, whose clips call these.
class BossBearCtrl final : public Component {
public:
    template <ChaseBossGameView::Moment Moment>
    void Reach() {
        View().Reach(Moment);
    }
    template <size_t Index>
    void Throw() {
        View().BossThrowBall(Index);
    }
    void BossDieBoom() { SoundBase::Play("game_skill_red"); }

private:
    ChaseBossGameView& View() const { return *node->GetAbove<ChaseBossGameView>(); }
};

namespace {

using Moment = ChaseBossGameView::Moment;
const Registered<ChaseBossGameView> Class("ChaseBossGameView");
const Registered<BossBearCtrl> BearClass("BossBearCtrl");
const Operation<BossBearCtrl> Operations[] = {
    {"HitBossEnd", &BossBearCtrl::Reach<Moment::HitEnd>},
    {"BossJumpBegin", &BossBearCtrl::Reach<Moment::JumpBegin>},
    {"BossJumpEnd", &BossBearCtrl::Reach<Moment::JumpEnd>},
    {"BossDieEnd", &BossBearCtrl::Reach<Moment::DieEnd>},
    {"BossThrowBall1", &BossBearCtrl::Throw<0>},
    {"BossThrowBall2", &BossBearCtrl::Throw<1>},
    {"BossThrowBall3", &BossBearCtrl::Throw<2>},
    {"BossDieBoom", &BossBearCtrl::BossDieBoom},
};

constexpr double ClipPatience = 3, FlyTime = 0.8;
constexpr float JumpSpeed = 13;

ChaseBossGameMold& Model() {
    return static_cast<ChaseBossGameMold&>(GameTypeMgr::Instance().GameModel());
}

}  // namespace

void ChaseBossGameView::OnCreate() {
    EnumEvent::Register(EventDefine::InitGameDic, {this, &ChaseBossGameView::InitGame});
    EnumEvent::Register(EventDefine::GameSmallRoundDrop, {this, &ChaseBossGameView::PlayBossBearHit});
    Model().EndRoundEvent = {this, &ChaseBossGameView::SetBearPostion};
    InitGame();
}

void ChaseBossGameView::InitGame() {
    _bossPos = Model().BossPos();
    _bossHp = Model().GetCurBossHp();
    _bossAnimal->SetOn(_bossPos >= 0);
    if (_bossPos < 0) return;
    _bossAnimal->SetWorldPosition(CreateBall::Instance->GetSquareByIndex(_bossPos));
    Run(LookAbout());
}

Routine ChaseBossGameView::LookAbout() {
    for (double pause = 5;; pause = LookRandom().Real(6, 9)) {
        co_await Seconds(pause);
        if (_bossBearAni->Current() != "Ani_BossBear_Idle") continue;
        const bool laughs = LookRandom().Below(2);
        _bossBearAni->Play(laughs ? "Ani_BossBear_Look" : "Ani_BossBear_TurnHead");
        if (laughs && GameTypeMgr::Instance().GameState() != GameState::GameFail) SoundBase::Play("target_laugh");
    }
}

void ChaseBossGameView::PlayBossBearHit() {
    if (_isHurt || _bossPos < 0 || !Model().IsBossHurt()) return;
    _isHurt = true;
    SoundBase::Play("target_hit");
    _moment = Moment::None;
    _bossBearAni->Play(LookRandom().Below(2) ? "Ani_BossBear_Hit01" : "Ani_BossBear_Hit02");
}

// --- The end of the round

void ChaseBossGameView::SetBearPostion(std::function<void()> goOn) {
    const bool stays = _bossPos == Model().BossPos() && _bossHp == Model().GetCurBossHp();
    if (_bossPos >= 0 && !stays) {
        _goOn = std::move(goOn);
        Run(EndRound());
        return;
    }
    if (_bossPos >= 0) FirstMissBoss();
    Model().AddNeighborBall(false);
    goOn();
}

void ChaseBossGameView::FirstMissBoss() {
    if (Model().SkillCD() == ChaseBossGameMold::RoundsToSkill - 1) {
        _bossBearAni->Play("Ani_BossBear_IdleToToss");
    } else if (_bossBearAni->Current() == "Ani_BossBear_Idle") {
        _bossBearAni->Play("Ani_BossBear_Look");
        if (GameTypeMgr::Instance().GameState() != GameState::GameFail) SoundBase::Play("target_laugh");
    }
}

Routine ChaseBossGameView::EndRound() {
    MainGame& stage = *MainGame::Instance;
    const bool isHit = _bossHp != Model().GetCurBossHp();
    _bossHp = Model().GetCurBossHp();
    if (std::exchange(_isHurt, false) && _moment != Moment::HitEnd) co_await Pass(Moment::HitEnd);
    const char* start = isHit ? "Ani_BossBear_ReadyToJump" : "Ani_BossBear_Toss";  // which goes on to a jump
    while (Model().GetCurBossHp() > 0) {
        _moment = Moment::None;
        _bossBearAni->Play(start);
        co_await Pass(Moment::JumpBegin);
        co_await Jump();
        stage.Run(stage.TierDropUpBall());
        co_await stage.SettleBoard();
        if (!Model().IsChgBossJumpEndPos()) break;
        start = "Ani_BossBear_ReadyToJump";  // the ball under it has gone meanwhile
    }
    if (Model().GetCurBossHp() > 0) {
        stage.ShowReplacedBalls();
        Model().AddNeighborBall(true);
        co_await stage.EndStandby();
        co_await stage.SettleBoard();
    } else {
        _bossBearAni->Play("Ani_BossBear_Die");
        co_await Pass(Moment::DieEnd);
        _bossAnimal->SetOn(false);
    }
    std::exchange(_goOn, {})();
}

Routine ChaseBossGameView::Pass(Moment moment) {  // a clip that lacks it holds nobody up
    const double late = GameTime().now + ClipPatience;
    co_await Until([&] { return _moment == moment || GameTime().now >= late; });
}

Routine ChaseBossGameView::Jump() {
    SoundBase::Play("target_jump");
    _bossPos = Model().BossPos();
    const Point from = _bossAnimal->WorldPosition(), to = CreateBall::Instance->GetSquareByIndex(_bossPos);
    const Point high = {0, 2};
    co_await MoveWorldCurve(_bossAnimal.Get(), to, from + high, to + high, Distance(from, to) / JumpSpeed)
        .Ease(Ease::Linear);
    SoundBase::Play("target_fall");
    _bossBearAni->Play("Ani_BossBear_JumpEnd");
    co_await Pass(Moment::JumpEnd);
}

void ChaseBossGameView::BossThrowBall(size_t index) {
    const OrderedMap<int, int>& thrown = Model().ReplaceList();
    if (index >= thrown.size() || index >= fields.FlyBallSprite.size()) return;
    const auto& [cell, id] = *std::next(thrown.begin(), std::ptrdiff_t(index));
    const Ref<Node> thing = fields.FlyBallSprite[index];
    if (const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id)) {
        thing->Get<Sprite>()->SetPicture(SpriteAtlasMgr::GetGameSprite(config->_sprite));
    }
    SoundBase::Play("target_throw");
    thing->SetOn(true);
    thing->SetScale(0.7f);
    thing->SetWorldPosition(fields.ballFlyPath[0]->WorldPosition());
    Scale(thing, 1, FlyTime);
    const Point high = fields.ballFlyPath[index % 2 ? 2 : 1]->WorldPosition();
    MoveWorldAlong(thing, {high, CreateBall::Instance->GetSquareByIndex(cell)}, FlyTime)
        .Then(this, [thing, cell = cell] {
            GameResMgr::PlayEffectAt(*thing, ParticlePools::Instance->GetParticleEffect("FX_Base_Fall"));
            thing->SetOn(false);
            MainGame::Instance->ReplaceBallBase(cell);
        });
}
