// The HUD's bottom bar: the boosters, a hint or cancel button while a skill is armed, and the tap prompt after a win.
#include "board/board_hosts.h"
#include "board/model.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "level/main_game.h"
#include "rewards/effect_mgr.h"
#include "shooting/born_box_ctrl.h"

namespace {

class GameBottomAdaptive final : public Component {
public:
    void OnStart() override {
        const float height = MainGame::GameBottomHeight();
        node->SetAt({node->At().x, node->At().y + (height - node->GetSize().height) / 2});
        node->SetSize({node->GetPlacement().size.width, height});
        LogHelp::LogDebug(LogLabel::System, "IsSliceLauncher init localpositon");
        _cancel->onClick.Add({this, &GameBottomAdaptive::CancelPropSkill});
        EnumEvent::Register(EventDefine::GameUseSkill, {this, &GameBottomAdaptive::OnUseSkill});
        EnumEvent::Register(EventDefine::GameCleanSkill, {this, &GameBottomAdaptive::ShowSkills});
        MainGame::Instance->OnMaySkip.Add({this, &GameBottomAdaptive::ShowVictoryTxt});
    }

private:
    void Show(float skills, bool explains, bool cancels) {
        _skills->SetOn(skills > 0);
        _skills->SetAlpha(skills);
        _explain->SetOn(explains);
        _cancel->node->SetOn(cancels);
    }
    void ShowSkills() { Show(1, false, false); }

    void OnUseSkill() {
        constexpr float Dimmed = 0.5f;
        const SkillType skill = Model().BallSkill();
        if (Cache.IsMagicBoxRainBall) {
            Show(0, false, false);
        } else if (SkillProp(skill) != PropID::None) {
            const bool isGuided = Host().IsHaveGuide();
            Show(isGuided ? Dimmed : 0, false, !isGuided);
            _armedAt = GameTime().now;
        } else if (skill == Model().Level().BaseSkill) {
            Show(Dimmed, false, false);
        } else {
            Show(0, true, false);
        }
    }

    void CancelPropSkill() {
        constexpr double DoubleTap = 0.3;  // the button appears under the finger that armed the middle booster
        if (GameTime().now < _armedAt + DoubleTap || !Model().RemovePropSkill()) return;
        BornBoxCtrl::Instance->DestroySkillBall();
        MainGame::Instance->CleanBallSkill();
        EnumEvent::Dispatch(EventDefine::GameCleanSkill);
    }

    void ShowVictoryTxt() { EffectMgr::ShowTapLabel(_victory); }

    Part<Node> _skills{this, "SkillPanel"}, _explain{this, "Explain"}, _victory{this, "VictoryText"};
    Part<Button> _cancel{this, "CancelBtn"};
    double _armedAt = 0;  // game time
};

const Registered<GameBottomAdaptive> GameBottomAdaptiveClass("GameBottomAdaptive");

}  // namespace
