// What lies over the board: the goal, the pause button, the bar with the boosters.
#include "assets/dynamic_image.h"
#include "assets/particle_pools.h"
#include "board/board_hosts.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/model.h"
#include "core/device.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "rewards/effect_mgr.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
#include "ui/popups/ui_mgr.h"

namespace {

// --- The goal

class GoalView final : public Component {
public:
    void OnStart() override {
        const int treasure = AskNeighbours().treasureRound();
        const int level = treasure           ? treasure
                          : Cache.IsPlayTest ? GameDataMgr::Instance().Level
                                             : DataManager::Get<UserModule>().Level;
        _level->SetText("Lv." + std::to_string(level));
        ShowIcon();
        ShowProgress();
        for (const EventDefine change :
             {EventDefine::InitGameDic, EventDefine::GameSmallRoundEnd, EventDefine::GameRoundEnd}) {
            EnumEvent::Register(change, {this, &GoalView::ShowProgress});
        }
        EnumEventIntParam::Register(EventDefine::GameProgress, {this, [this](int) { ShowProgress(); }});
        MainGame::Instance->OnGoalItem.Add({this, &GoalView::FlyAddProgress});
        EnumEvent::Register(EventDefine::GameStart, {this, &GoalView::WatchAim});
        SetGoalImgCG(true);
    }

private:
    void WatchAim() {
        DrawLine::Instance->OnAim.Add({this, [this](bool isAiming) { SetGoalImgCG(!isAiming); }});
    }
    // The aim line may run behind it, but not on long screens.
    void SetGoalImgCG(bool isShown) { node->SetAlpha(Device::IsGameLongScreen() ? 1 : isShown ? 0.85f : 0.3f); }

    void ShowIcon() {
        const GameType mode = GameTypeMgr::Instance().CurGameType();
        if (mode != GameType::CleanAll) _icon->SetSpriteByName("icon_10" + std::to_string(int(mode) + 4), "Game");
    }
    void ShowProgress() {
        if (GameTypeMgr::Instance().CurGameType() == GameType::CleanAll) {  // all of them: so many are left
            return _progress->SetText(std::to_string(Model().GameBallNum()));
        }
        _progress->SetText(std::to_string(MainGame::Instance->ShownProgress()) + "/" +
                           std::to_string(Model().GetMaxProgress()));
    }
    void FlyAddProgress() {
        ShowProgress();
        const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect("FX_Special_CatGet");
        if (!effect) return;
        effect->SetParent(node, Keep::Local);
        effect->SetWorldPosition(_icon->node->WorldPosition());
        effect->SetOn(true);
    }

    Part<Text> _level{this, "GoalLeft/Level"}, _progress{this, "GoalRight/ProgressText"};
    Part<DynamicStringImage> _icon{this, "GoalRight/MiniIcon"};
};

// --- Pause, and what leaves when the level is won

class GameUIView final : public Component {
public:
    void OnStart() override {
        _pause->node->SetOn(Cache.IsPlayTest || DataManager::Get<UserModule>().Level != 1);
        _pause->onClick.Add({this, &GameUIView::OnPasueBtnClicked});
        MainGame::Instance->OnVictory.Add({this, &GameUIView::VictoryHideItemSkill});
    }

private:
    void OnPasueBtnClicked() {
        if (!GameTypeMgr::Instance().StateIsPlayGame() || Hosts().level->IsHaveGuide()) return;
        UIMgr::Instance->PopView("PasueView2", PopType::Normal, PopupStyle::None);
    }
    void VictoryHideItemSkill() {
        _skills->SetOn(false);
        _pause->node->Parent()->SetOn(false);
    }

    Part<Button> _pause{this, "Bottom/Pasue/Button"};
    Part<Node> _skills{this, "BottomImg/SkillPanel"};
};

// --- The bar below: boosters; while one is armed, what to do with it; after the win, that one may go on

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
            const bool isGuided = Hosts().level->IsHaveGuide();
            Show(isGuided ? Dimmed : 0, false, !isGuided);
        } else if (skill == Model().Level().BaseSkill) {
            Show(Dimmed, false, false);
        } else {
            Show(0, true, false);
        }
    }

    void CancelPropSkill() {
        if (!Model().RemovePropSkill()) return;
        BornBoxCtrl::Instance->DestroySkillBall();
        MainGame::Instance->CleanBallSkill();
        EnumEvent::Dispatch(EventDefine::GameCleanSkill);
    }

    void ShowVictoryTxt() { EffectMgr::ShowTapLabel(_victory); }

    Part<Node> _skills{this, "SkillPanel"}, _explain{this, "Explain"}, _victory{this, "VictoryText"};
    Part<Button> _cancel{this, "CancelBtn"};
};

const Registered<GoalView> GoalViewClass("GoalView");
const Registered<GameUIView> GameUIViewClass("GameUIView");
const Registered<GameBottomAdaptive> GameBottomAdaptiveClass("GameBottomAdaptive");

}  // namespace
