#include "level_ui/win_view.h"

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "foundation/tables/config_mgr.h"
#include "level/main_game.h"
#include "rewards/effect_mgr.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Operation<WinView> AniFinishedEvent("AniFinishedEvent", &WinView::AniFinishedEvent);

}  // namespace

void WinView::StartInit() {
    BaseView::StartInit();
    InitButton("Continue", [this] { OnCloseClicked(); });
}

void WinView::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    ShowPrefect();
    SoundBase::Play("game_stars_fall");
}

void WinView::ShowPrefect() {
    const std::string name = "Perfect" + ConfigMgr::GetISO(), key = "Text/" + name + ".prefab";
    LogHelp::LogDebug(LogLabel::System, "PrefabsName: {}", key);
    _prefect = AABUtil::InstantiateGamePrefab(key, node);
    if (_prefect) _prefect->Get<Animator>()->Play(name);
}

void WinView::OnDisable() {
    if (_prefect) _prefect->Destroy();
}

void WinView::OnShowCompleted() {
    if (MainGame::Instance) MainGame::Instance->HideTap();
    if (const Ref<Node> tap = node->Find("Tap")) EffectMgr::ShowTapLabel(tap);  // optional "tap to continue" label
    BaseView::OnShowCompleted();
}

void WinView::OnCloseClicked() {
    if (_isAllowBlankClick && !IsFreeze()) LoadingMgr::LoadMain();
}
