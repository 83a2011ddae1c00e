// Views of the ball kinds that change the launcher's ball count: clock and add/subtract balls.
#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "assets/aab_util.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "balls/round_balls.h"
#include "board/model.h"
#include "board/views/fairies.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"
#include "core/event_bus.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "level/round/skill_effects.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

// Flies from a wiped ball to the launcher's counter. The model's count has already changed; the counter updates on
// arrival, unless the next shot has updated it first.
class LauncherFairy : public Component {
protected:
    void Fly(Action onLanding) {
        const int round = Model().GameRound();
        const Point cup = BornBoxCtrl::Instance->RemainNumPos();
        Fairies::MoveBethelPath(node, cup, 0.8).Then(this, [this, round, onLanding] {
            if (Model().GameRound() == round) onLanding();
            node->Destroy();
        });
    }
};

class ClockBallFairy final : public LauncherFairy {
public:
    void OnCreate() override { _plusEnergy->SetOn(true); }
    void FlyFairyBethelPathFirst(int before) {
        Fly({this, [before] {
                 const int now = BornBoxMgr::Instance().GetRemainNum();
                 BornBoxCtrl::Instance->UpdateEmitterBall(now, before, true);
                 BornBoxCtrl::Instance->UpdateBallCount(now, true);
             }});
    }
    void FlyFairyBethelPathNoFirst() { Fly({}); }

private:
    Part<Node> _plusEnergy{this, "FX_Special_CountDownEnergy"};
};

class AddSubFairy final : public LauncherFairy {
public:
    void SetFairyData(bool isAdd) {
        _plusEnergy->SetOn(isAdd);
        Fly({this, [isAdd] {
                 const int now = BornBoxMgr::Instance().GetRemainNum();
                 BornBoxCtrl::Instance->UpdateEmitterBall(now, isAdd);
                 BornBoxCtrl::Instance->UpdateBallCount(now, isAdd);
             }});
    }

private:
    Part<Node> _plusEnergy{this, "FX_Special_PlusEnergy"};
};
const Registered<ClockBallFairy> ClockBallFairyClass("ClockBallFairy");
const Registered<AddSubFairy> AddSubFairyClass("AddSubFairy");

template <class Fairy>
Ref<Fairy> MakeFairy(const char* key, const Node& ball) {
    const Ref<Node> fairy = AABUtil::InstantiateGamePrefab(key, MainGame::Instance->SkillEffectTf());
    if (!fairy) return nullptr;
    fairy->SetWorldPosition(ball.WorldPosition());
    return fairy->Get<Fairy>();
}

// Counts down on screen, and gives what is left when it goes.
class ClockBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        _shown = Count();
        EnumEvent::Register(EventDefine::GameClockBallInitiative, {this, &ClockBallCtrl::ClockBallCtrlInitative});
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
    void DelBallCtrl() override {
        const int balls = BornBoxMgr::Instance().PayFor(*_curBall);
        const int before = BornBoxMgr::Instance().GetRemainNum() - balls;
        for (int i = 0; i < balls; i++) {
            const Ref<ClockBallFairy> fairy = MakeFairy<ClockBallFairy>("ClockBallFairy", *node);
            if (!fairy) continue;
            if (i == 0) {
                fairy->FlyFairyBethelPathFirst(before);
            } else {
                fairy->FlyFairyBethelPathNoFirst();
            }
        }
        BallCtrl::DelBallCtrl();
    }
    void ClockBallCtrlInitative() {
        const int before = std::exchange(_shown, Count());
        if (before == _shown) return;
        if (_shown > 0)
            _iconGo->Get<Sprite>()->SetPicture(SpriteAtlasMgr::GetGameSprite(fmt::format("ball-clock-{}", _shown)));
        const auto acts = [](const auto& element) { return element->InitiaType() != InitiativeType::None; };
        if (std::ranges::any_of(_curBall->ElementList(), acts)) return ShowClockBallNum();
        ShowWhichAnimation();
    }
    void ShowClockBallNum() {
        for (const Ref<Node>& number : _numbers->Children()) number->SetOn(number->Name() == std::to_string(_shown));
    }
    void ShowWhichAnimation() {
        SoundBase::Play("game_ball_clock");
        if (_shown > 0) {
            ShowEffect();
            _effectGo->Get<Clips>()->Play(fmt::format("Ani_Countdown_{}To{}", _shown + 1, _shown));
        } else {  // a plain ball has replaced it and inherited its elements
            SkillEffects::Show("FX_Base_CountDownBreak", node->WorldPosition());
            LevelStage::Instance->ReplaceBallBase(_index);
        }
    }
    Part<Node> _numbers{this, "Effect/Number"};
    int _shown = 0;
};

class ClockBallAniCtrl final : public Component {  // receives its clip events
public:
    void ShowIdleAni() { node->Get<Clips>()->Play("Ani_Countdown_Idle"); }
};
const Registered<ClockBallAniCtrl> ClockBallAniCtrlClass("ClockBallAniCtrl");
const Operation<ClockBallAniCtrl> ShowIdleAni("ShowIdleAni", &ClockBallAniCtrl::ShowIdleAni);

// The "+" ball has an idle animation, the "-" ball is static.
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
    const char* GetWipeSound() const override { return IsAdd() ? "" : BallCtrl::GetWipeSound(); }
    Ref<Node> GetHideEffect() const override {
        if (!IsAdd()) return BallCtrl::GetHideEffect();
        const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect("FX_Base_PlusHit");
        if (effect) effect->Get<Animator>()->fields.start = GetPlusHitAni();
        return effect;
    }

private:
    bool IsAdd() const { return dynamic_cast<const AddSubBall&>(*_curBall).IsAdd(); }
    void DelBallCtrl() override {
        if (BornBoxMgr::Instance().PayFor(*_curBall) != 0) {
            if (const Ref<AddSubFairy> fairy = MakeFairy<AddSubFairy>("AddSubFairy", *node)) {
                fairy->SetFairyData(IsAdd());
            }
        }
        BallCtrl::DelBallCtrl();
    }
    const char* ColorName() const {
        return NameOf(_curBall->ColorType() == EColorType::None ? EColorType::Blue : _curBall->ColorType());
    }
    std::string GetPlusBallAni() const { return fmt::format("Ani_Speical_PlusBall{}", ColorName()); }
    std::string GetPlusHitAni() const { return fmt::format("FX_Base_{}PlusHit", ColorName()); }
    Picture GetColorSprite() const {
        constexpr std::array adding = {"icon_10040", "icon_10037", "icon_10038", "icon_10040", "icon_10039"};
        constexpr std::array taking = {"ball-sub-blue", "ball-sub-red", "ball-sub-orange", "ball-sub-blue",
                                       "ball-sub-green"};
        const size_t color = size_t(_curBall->ColorType());
        return SpriteAtlasMgr::GetGameSprite(IsAdd() ? adding[color] : taking[color]);
    }
    void ShowColor() {
        _iconGo->Get<Sprite>()->SetPicture(GetColorSprite());
        if (_effectGo->IsActive()) _effectGo->Get<Animator>()->Play(GetPlusBallAni());
    }
};

const BallView<ClockBallCtrl> Clock(BubbleType::ClockBall, "");
const BallView<AddSubBallCtrl> AddSub(BubbleType::AddSubBall);

}  // namespace
