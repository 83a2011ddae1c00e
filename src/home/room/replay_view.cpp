/*
 * Shows the replay room full screen and plays its build clip once the loading cover is gone.
 * Enabling takes or copies the room from MainLoader, poses it at the clip's first frame and starts
 * two routines: one plays the replay and then the sparks, the other reveals the close button.
 * Closing, by button or escape key, goes through the same handler.
 */
#include "home/room/replay_view.h"

#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "home/main_loader.h"
#include "home/room/room_animations.h"
#include "home/room/room_res_info.h"
#include "rewards/area_effect.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<ReplayView> ReplayViewClass("ReplayView");

}  // namespace

void ReplayView::OnCreate() {
    fields.close->Get<Button>()->onClick.Add({this, &ReplayView::OnCloseClick});
}

void ReplayView::OnEnable() {
    const RoomLoader* loader = MainLoader::Instance().GetReplayLoader();
    if (const Ref<Node> room = loader ? loader->RoomGo() : nullptr) {
        _area = loader->IsCurRoom() ? room->Copy(node) : room;  // the home page keeps its own instance
        _area->SetParent(node, Keep::Local);
        _area->SetOn(true);
        const RoomResInfo::Fields& info = _area->Get<RoomResInfo>()->fields;
        node->Get<Sprite>()->SetPicture(info.background);
        const Ref<Clips> player = _area->Get<Clips>();
        // Sample takes the clip by name, so the player must hold it first; a player that already
        // has it is left alone.
        if (!player->Find(info.replay)) player->Add(info.replay, Clip::Find(info.replay));
        player->Sample(info.replay);  // first frame: the room starts empty
    }
    Run(Play());
    Run(ShowClose());
}

Routine ReplayView::Play() {
    co_await LoadingMgr::DelayHideLoadingView();
    co_await Until([] { return !LoadingMgr::IsLoadingViewOn(); });  // else the first piece is built behind it
    if (!_area) co_return;
    co_await PlayReplay(_area);
    AreaEffect::Instance->PlayAllFinishSparks(_area);
}

Routine ReplayView::ShowClose() {
    // The button and the escape key become active together, so neither closes the view in the
    // first 0.3 seconds.
    co_await Seconds(0.3);
    EscapeMgr::Instance().AddListener(this);
    fields.close->SetOn(true);
}

void ReplayView::OnDisable() {
    EscapeMgr::Instance().RemoveListener(this);
    fields.close->SetOn(false);
}

void ReplayView::OnCloseClick() {
    UIMgr::Instance->CloseReplay();
    // The area goes before the loader lets go of the assets it was made from.
    if (_area) _area->Destroy();
    MainLoader::Instance().ReleaseReplayRes();
}

bool ReplayView::OnEscapeClick() {
    OnCloseClick();
    return true;
}
