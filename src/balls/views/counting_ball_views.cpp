// Balls that give the launcher some, or take one.
#include <fmt/core.h>

#include <array>

#include "assets/aab_util.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "balls/round_balls.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"
#include "core/event_bus.h"
#include "core/vl_geometry.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"

namespace {

// In a bend along one of the walls to the cup's number.
void FlyToLauncher(const char* key, Point from) {
    const Ref<Node> cup = MainGame::Instance->BottomGameTf()->Find("BornBox/Middle/RemainNum");
    const Ref<Node> drop = AABUtil::InstantiateGamePrefab(key, MainGame::Instance->SkillEffectTf());
    if (!drop) return;
    drop->SetWorldPosition(from);
    const Point to = cup->WorldPosition();
    const Point bend = {LookRandom().Below(2) ? 5.4f : -5.4f, float(LookRandom().Real(to.y, from.y))};
    const auto path = VLGeometry::Bezier2Path(from, bend, to);
    MoveWorldAlong(drop, {path.begin(), path.end()}, 0.8).Ease(Ease::Linear).Then(drop.Get(), [drop] {
        drop->Destroy();
    });
}

// Counts down on screen, and gives what is left when it goes.
class ClockBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        _shown = Count();
        EnumEvent::Register(EventDefine::GameClockBallInitiative, {this, &ClockBallCtrl::OnCounted});
    }
    void OnDestroy() override {
        BallCtrl::OnDestroy();
        EnumEvent::UnRegister(EventDefine::GameClockBallInitiative, {this, &ClockBallCtrl::OnCounted});
    }
    const char* GetWipeSound() const override { return ""; }
    void DelBallCtrl() override {
        for (int i = 0; i < Count(); i++) FlyToLauncher("ClockBallFairy", node->WorldPosition());
        BallCtrl::DelBallCtrl();
    }
    Ref<Node> GetHideEffect() const override {
        const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect("FX_Base_CountDownHit");
        if (effect && Count() > 0) {
            effect->Find("No/Number")->Get<Sprite>()->SetPicture(fmt::format("Game/ClockBall/ClockBall+{}", Count()));
        }
        return effect;
    }

private:
    int Count() const { return dynamic_cast<const ClockBall&>(*_curBall).GetCurAddNum(); }
    void OnCounted() {
        if (std::exchange(_shown, Count()) == _shown) return;
        SoundBase::Play("game_ball_clock");
        if (_shown == 0) {  // a plain ball takes its place
            GameResMgr::PlayEffectAt(*node, ParticlePools::Instance->GetParticleEffect("FX_Base_CountDownBreak"));
            return;
        }
        ShowEffect();
        _effectGo->Get<Clips>()->Play(fmt::format("Ani_Countdown_{}To{}", _shown + 1, _shown));
    }
    int _shown = 0;
};

class ClockBallAniCtrl final : public Component {  // what its clips call
public:
    void ShowIdleAni() { node->Get<Clips>()->Play("Ani_Countdown_Idle"); }
};
const Registered<ClockBallAniCtrl> ClockBallAniCtrlClass("ClockBallAniCtrl");
const Operation<ClockBallAniCtrl> ShowIdleAni("ShowIdleAni", &ClockBallAniCtrl::ShowIdleAni);

// "+" sparkles, "-" lies still.
class AddSubBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ShowColor();
    }
    void ChgBallColor() override {
        if (std::exchange(_curBall->IsWaitChangeColor, false)) ShowColor();
    }
    void ShowEffect() override {
        if (!IsAdd()) return;
        BallCtrl::ShowEffect();
        ShowColor();
    }
    void DelBallCtrl() override {
        if (IsAdd()) FlyToLauncher("AddSubFairy", node->WorldPosition());
        BallCtrl::DelBallCtrl();
    }
    const char* GetWipeSound() const override { return IsAdd() ? "" : BallCtrl::GetWipeSound(); }
    Ref<Node> GetHideEffect() const override {
        if (!IsAdd()) return BallCtrl::GetHideEffect();
        const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect("FX_Base_PlusHit");
        if (effect) effect->Get<Animator>()->fields.start = fmt::format("FX_Base_{}PlusHit", ColorName());
        return effect;
    }

private:
    bool IsAdd() const { return dynamic_cast<const AddSubBall&>(*_curBall).IsAdd(); }
    const char* ColorName() const {
        constexpr std::array names = {"Blue", "Red", "Orange", "Blue", "Green"};
        return names[size_t(_curBall->ColorType())];
    }
    void ShowColor() {
        constexpr std::array adding = {"icon_10040", "icon_10037", "icon_10038", "icon_10040", "icon_10039"};
        constexpr std::array taking = {"ball-sub-blue", "ball-sub-red", "ball-sub-orange", "ball-sub-blue",
                                       "ball-sub-green"};
        const size_t color = size_t(_curBall->ColorType());
        _iconGo->Get<Sprite>()->SetPicture(SpriteAtlasMgr::GetGameSprite(IsAdd() ? adding[color] : taking[color]));
        if (_effectGo->IsActive()) _effectGo->Get<Animator>()->Play(fmt::format("Ani_Speical_PlusBall{}", ColorName()));
    }
};

const BallView<ClockBallCtrl> Clock(BubbleType::ClockBall);
const BallView<AddSubBallCtrl> AddSub(BubbleType::AddSubBall);

}  // namespace
