// Views of the ball kinds that change colour or recolour others.
#include <fmt/core.h>

#include <array>

#include "assets/aab_util.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "assets/sprite_atlas_mgr.h"
#include "balls/color_balls.h"
#include "board/model.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "shooting/effect_define.h"

namespace {

std::string WithColorName(std::string_view pattern, EColorType color) {
    return fmt::format(fmt::runtime(pattern), NameOf(color));
}
// The pictures of a kind, in the order red, orange, blue, green.
Picture PictureOfColor(const std::array<int, 4>& icons, EColorType color) {
    return color == EColorType::None ? Picture()
                                     : SpriteAtlasMgr::GetGameSprite(fmt::format("icon_{}", icons[size_t(color) - 1]));
}
bool IsOnScreen(const BallBase& ball) {
    return Model().CurBallIsInScreen(ball.Index());
}
// Plays a shared ball effect as a child of the ball: created on first use, restarted afterwards.
bool RestartBallEffect(Ref<Node>& effect, const char* name, Ref<Node> ball) {
    if (!effect) {
        const std::string key = BallConfMgr::Instance().GetBallEffectPrefab(name);
        if (!key.empty()) effect = AABUtil::InstantiateGamePrefab(key, ball);
        if (!effect) return false;
    }
    effect->SetOn(false);
    effect->SetOn(true);
    return true;
}
// A pooled effect whose animator begins with this state.
Ref<Node> EffectWithState(Ref<Node> effect, const std::string& state) {
    if (effect) effect->Get<Animator>()->fields.start = state;
    return effect;
}

// The second colour is drawn over the first; they are removed one at a time.
class DoubleColorBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ShowColors();
    }
    void ChgBallColor() override {
        if (std::exchange(_curBall->IsWaitChangeColor, false)) ShowColors();
    }
    int BallOnEliminate(SkillType skill) override {
        const int result = HitElements();
        if (result != Eliminated && result != KeepsBall) return result;
        if (result == Eliminated && _curBall->IsWiped()) {
            PlayDestoryEffect(skill);
            return Eliminated;
        }
        if (_curBall->ViceColor() == EColorType::None && _viceColor != EColorType::None) {
            SoundBase::Play("game_wipe_bubble");
            GameResMgr::PlayEffectAt(*node, Icing(_curBall->ColorType() == _mainColor ? _viceColor : _mainColor));
        }
        ShowColors();
        return KeepsBall;
    }
    void DelBallCtrl() override {
        PlayElementDestory();
        SoundBase::Play(GetWipeSound());  // also when a skill removes it
        Burst(Icing(_mainColor));
    }

private:
    static Ref<Node> Icing(EColorType color) {
        return EffectWithState(GameResMgr::GetBubbleHideEffect(BubbleType::DoubleColorBall, EColorType::None),
                               WithColorName("FX_Base_DonutsHitColor_{}", color));
    }
    void ShowColors() {
        _mainColor = _curBall->ColorType();
        _viceColor = _curBall->ViceColor();
        SetBallSprite(PictureOfColor({10021, 10023, 10025, 10027}, _mainColor));
        _topColor->node->SetOn(_viceColor != EColorType::None);
        if (_topColor->node->IsOn()) _topColor->SetPicture(PictureOfColor({10022, 10024, 10026, 10028}, _viceColor));
    }
    Part<Sprite> _topColor{this, "TopColor"};
    EColorType _mainColor = EColorType::None, _viceColor = EColorType::None;  // as displayed
};

// Shows the launcher's next colour.
class MirrorBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        if (auto* mirror = dynamic_cast<MirrorBall*>(&ball))
            mirror->OnMirrorEvent = {this, &MirrorBallCtrl::ChgColorImg};
    }
    Ref<Node> GetHideEffect() const override {
        return GameResMgr::GetBubbleHideEffect(BubbleType::MirrorBall, EColorType::None);
    }

private:
    void ChgColorImg() {
        const EColorType old = std::exchange(_curColor, _curBall->ColorType());
        if (old == _curColor || _curColor == EColorType::None) return;
        SetBallSprite(PictureOfColor({10042, 10043, 10045, 10044}, _curColor));
        if (_isHidden || !IsOnScreen(*_curBall) || !RestartBallEffect(_change, "FX_Special_Mirror", node)) return;
        _change->Find("Item")->SetOn(old != EColorType::None);
        _change->Find("Item")->Get<Sprite>()->SetPicture(Reflection(old));
        _change->Find("Item01")->Get<Sprite>()->SetPicture(Reflection(_curColor));
        _change->Get<Animator>()->Play("Ani_Special_Mirror");
        _hideChange.End();
        _hideChange = Run(HideChange());
    }
    Routine HideChange() {
        co_await Seconds(1);
        _change->SetOn(false);
    }
    static Picture Reflection(EColorType color) {
        constexpr std::array names = {"", "fx_object128", "fx_object130", "fx_object131", "fx_object129"};
        return color == EColorType::None ? Picture() : SpriteAtlasMgr::GetGameSprite(names[size_t(color)]);
    }
    EColorType _curColor = EColorType::None;  // as displayed
    Ref<Node> _change;
    RoutineHandle _hideChange;
};

// Changes to the next colour, masked by a whirl effect.
class RoundRandomBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        if (auto* round = dynamic_cast<RoundRandomBall*>(&ball)) {
            round->InitiativeEvent = {this, &RoundRandomBallCtrl::OnNextColor};
        }
    }

private:
    void OnNextColor() {
        if (!_isHidden && IsOnScreen(*_curBall)) RestartBallEffect(_change, "FX_Special_Shift", node);
        Run(ShowColor());
    }
    Routine ShowColor() {
        co_await Seconds(0.2);
        SetBallSprite(SpriteAtlasMgr::GetGameSprite(_curBall->BallConfig().Sp()));
    }
    Ref<Node> _change;
};

// A bud that opens in the colour of a wiped neighbour.
class InfectBallCtrl final : public BallCtrl {
public:
    void PlayNeighborEffect(int wipeIndex) override {
        const auto* flower = dynamic_cast<InfectBall*>(_curBall.Get());
        if (_isInfect || !flower || flower->VirusIndex() != wipeIndex) return;
        _isInfect = true;
        SoundBase::Play("game_ball_flowerpot");
        Open();
    }
    void IsPlayBallEffect() override {  // the ball that gave the colour may have been removed without notifying it
        if (const auto* flower = dynamic_cast<InfectBall*>(_curBall.Get()); flower && flower->VirusIndex() >= 0) {
            PlayNeighborEffect(flower->VirusIndex());
        }
    }
    void ChgBallColor() override {
        if (std::exchange(_curBall->IsWaitChangeColor, false)) Open();
    }
    void DelBallCtrl() override {
        PlayElementDestory();
        SoundBase::Play("game_wipe_bubble01");
        const int index = BubbleFactory::TypeToIndex(_curBall->ColorType());
        Burst(ParticlePools::Instance->GetParticleEffect(EffectDefine::FlowerPrefabsName[index]));
    }

private:
    void Open() {
        const EColorType color = _curBall->ColorType();
        if (color != EColorType::None) node->Get<Animator>()->Play(WithColorName("Ani_{}Flower", color));
    }
    bool _isInfect = false;
};

// Solid and ghost in turn.
class FireFlyBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        if (!Body()) LogHelp::LogError(LogLabel::Game, "FireFlyBall not Normal!");
        _isGhost = ball.IsGhost();
        UpdateStatus();
    }
    void OnInitiative() override {
        BallCtrl::OnInitiative();
        _isGhost = _curBall->IsGhost();
        StatusChange();
    }
    void PlayIdle() override {
        const Ref<Clips> body = Body();
        if (body && !_curBall->IsGhost() && !body->IsPlaying()) body->Play("Ani_FireFly_Idle");
    }
    void ChgBallColor() override {  // each colour has its own template
        if (!std::exchange(_curBall->IsWaitChangeColor, false) || !Body()) return;
        const Ref<Template> other = AABUtil::LoadGamePrefab(_curBall->BallConfig().Prefab());
        if (!other) return;
        node->Find("Normal")->Destroy();
        other->Root().Find("Normal")->Copy(node)->SetName("Normal");
        UpdateStatus();
    }
    bool IsLinePenetrate() const override {
        if (_curBall->ElementFettersType() != FettersType::None) return false;
        return _curBall->IsGhost() || BallCtrl::IsLinePenetrate();
    }
    int BallOnEliminate(SkillType skill) override {
        if (_curBall->IsGhost()) return HitElements();
        return BallCtrl::BallOnEliminate(skill);
    }
    std::string GetHitEffectName() const override {
        const EColorType color = _curBall->ColorType();
        return color == EColorType::None ? BallCtrl::GetHitEffectName()
                                         : WithColorName("FX_Base_FireFlyBallHit_{}", color);
    }
    Ref<Node> GetHideEffect() const override { return ParticlePools::Instance->GetParticleEffect(GetHitEffectName()); }

private:
    Ref<Clips> Body() const {
        const Ref<Node> body = node->Find("Normal");
        return body ? body->Get<Clips>() : nullptr;
    }
    void UpdateStatus() { ShowStatus("Ani_FireFly_Invisible", "Ani_FireFly_Visible"); }
    void StatusChange() { ShowStatus("Ani_FireFly_ToInvisible", "Ani_FireFly_Tovisible"); }
    void ShowStatus(const char* ghost, const char* solid) {
        if (const Ref<Clips> body = Body()) body->Play(_isGhost ? ghost : solid);
        for (const Ref<ElementCtrl>& element : _elements) {
            if (_isGhost) {
                element->OnInvisible();
            } else {
                element->OnVisible();
            }
        }
    }
    bool _isGhost = false;  // as displayed; the model has toggled already when a dye is shown
};

// Bursts in the colour that it will give to the balls around it.
class DyeingSkillBallCtrl final : public BallCtrl {
public:
    const char* GetWipeSound() const override { return IsFirst() ? "game_wipe_bubble" : "game_ball_dyeing"; }
    Ref<Node> GetHideEffect() const override {
        const auto* dye = dynamic_cast<DyeingSkillBall*>(_curBall.Get());
        const EColorType color = dye && dye->DyeColor() != EColorType::None ? dye->DyeColor() : EColorType::Blue;
        return IsFirst() ? ParticlePools::Instance->GetParticleEffect(WithColorName("FX_Base_1stDyeHit_{}", color))
                         : GameResMgr::GetBubbleHideEffect(BubbleType::DyeingBall, color);
    }

private:
    static bool IsFirst() {  // this small round has other wipes than dyeing
        for (const auto& [cell, record] : Model().ElemInfoDic) {
            if (record->TrigSkill != SkillType::Dyeing) return true;
        }
        return false;
    }
};

// Its "Icon" shows the same picture as the ball.
class FairyBallCtrl final : public BallCtrl {
public:
    void ChgBallColor() override {
        BallCtrl::ChgBallColor();
        _iconGo->Get<Sprite>()->SetPicture(_ballSprite->fields.picture);
    }
};
const BallView<DoubleColorBallCtrl> DoubleColor(BubbleType::DoubleColorBall);
const BallView<MirrorBallCtrl> Mirror(BubbleType::MirrorBall, "");
const BallView<RoundRandomBallCtrl> RoundRandom(BubbleType::RoundRandom);
const BallView<InfectBallCtrl> Infect(BubbleType::InfectBall);
const BallView<FireFlyBallCtrl> FireFly(BubbleType::FireFly);
const BallView<DyeingSkillBallCtrl> Dyeing(BubbleType::DyeingBall);
const BallView<FairyBallCtrl> Fairy(BubbleType::SpriteBall);

}  // namespace
