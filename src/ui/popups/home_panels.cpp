/*
 * Builds the home pager and swaps it with the replay panel: showing a replay switches the pager
 * off, closing it switches the pager on again. The replay is made on first request and then
 * reused, and calls on a pager that hasn't been created do nothing.
 */
#include "ui/popups/home_panels.h"

#include "assets/aab_util.h"
#include "assets/res_mgr.h"
#include "engine/ui/pointer.h"

bool HomePager::Create(Ref<Node> canvas) {
    const Ref<Template> pager = ResMgr::Instance->PrefabGroup.GetOrWait("View/MainView.prefab");
    if (!pager) return false;
    _mainView = pager->Copy(canvas);
    _mainView->SetName("MainView");
    // First child of the canvas, the opposite end from where popup masks are put.
    _mainView->SetSiblingIndex(0);
    return true;
}

void HomePager::SetOn(bool on) {
    if (_mainView) _mainView->SetOn(on);
}

void HomePager::SetTouchMoveEnable(bool enable) {
    const auto touchMove = dynamic_cast<Component*>(_mainView ? _mainView->Get<DragRole>() : nullptr);
    // Null when there is no pager or it has no DragRole.
    if (touchMove) touchMove->SetEnabled(enable);
}

Ref<Node> ReplayPanel::GetReplayGo(Ref<Node> canvas) {
    if (!_replayGo) _replayGo = AABUtil::InstantiateSyn("View/ReplayPanel.prefab", canvas);
    return _replayGo;
}

void ReplayPanel::ShowReplay(Ref<Node> canvas, HomePager& pager) {
    pager.SetOn(false);
    if (const Ref<Node> replay = GetReplayGo(canvas)) replay->SetOn(true);
}

void ReplayPanel::CloseReplay(HomePager& pager) {
    if (_replayGo) _replayGo->SetOn(false);
    pager.SetOn(true);
}
