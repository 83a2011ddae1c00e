/*
 * Plays how a finished room was built, on a panel of its own. Show puts up the loading curtain and
 * the panel, then Play loads the room, sets it to its empty state, lifts the curtain and runs the
 * replay. The back key and the close button both end in OnEscapeClick, and OnDisable cleans up for
 * the next showing.
 */
#include "home/replay_view.h"

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/config_mgr.h"
#include "home/area_conf.h"
#include "home/room_res_info.h"
#include "rewards/area_effect.h"
#include "scenes/loading_mgr.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<ReplayView> ReplayViewClass("ReplayView");

}  // namespace

void ReplayView::Show(int area) {
    const Ref<Node> panel = UIMgr::Instance->GetReplayGo();
    if (!panel) return;
    LoadingMgr::ShowLoadingView();
    UIMgr::Instance->ShowReplay();
    const Ref<ReplayView> view = panel->GetBelow<ReplayView>();
    // Coroutines end when their node is deactivated, so the panel is shown first and Play runs on
    // the view itself.
    view->Run(view->Play(area));
}

void ReplayView::OnCreate() {
    fields.close->Get<Button>()->onClick.Add({this, [this] { OnEscapeClick(); }});
}

Routine ReplayView::Play(int area) {
    const std::string key = ConfigMgr::Get<AreaConf>().Find(area)->ResourceName + "Full";
    const Loading<Template> load = Assets::Load<Template>(key);
    if (const Ref<Template> full = co_await load) {
        _room = full->Copy(node);
        node->Get<Sprite>()->SetPicture(_room->Get<RoomResInfo>()->fields.background);
        _room->Get<Clips>()->Sample("replay");  // still empty when the curtain rises
    }
    load.Release();
    co_await LoadingMgr::HideLoadingView();
    // The key and the button come into use only after the curtain is gone, so loading cannot be
    // interrupted by them.
    EscapeMgr::Instance().AddListener(this);
    fields.close->SetOn(true);
    // If the load failed there is nothing to play, but the player can already close the screen.
    if (!_room) co_return;
    SoundBase::Play("replay_build");
    co_await PlayReplay(_room);
    AreaEffect::Instance->PlayAllFinishSparks(_room);
}

void ReplayView::OnDisable() {
    EscapeMgr::Instance().RemoveListener(this);
    fields.close->SetOn(false);
    if (_room) _room->Destroy();
}

bool ReplayView::OnEscapeClick() {
    UIMgr::Instance->CloseReplay();
    return true;
}
