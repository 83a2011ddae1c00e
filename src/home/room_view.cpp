#include "home/room_view.h"

#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "home/room_loader.h"
#include "home/room_res_info.h"
#include "rewards/area_effect.h"

namespace {

const Registered<RoomView> RoomViewClass("RoomView");

constexpr double ClearTime = 0.2;  // in which the interface makes room for what is built
constexpr double SparksLead = 0.2;

}  // namespace

void RoomView::OnStart() {
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, &RoomView::OnAreaUnlock});
    Rooms::Instance().Current().RoomGo() ? ShowRoom() : void(Run(LoadArea()));
}

Routine RoomView::LoadArea() {
    co_await Rooms::Instance().Current().LoadRoomRes();
    ShowRoom();
}

void RoomView::ShowRoom() {
    const RoomLoader& loader = Rooms::Instance().Current();
    if (const Ref<Node> room = loader.RoomGo()) {
        room->SetParent(node, Keep::Local);
        room->SetOn(!_instead);
    }
    _instead ? ResMgr::Instance->CreateBgSprte(_insteadGround) : loader.LoadRoomBg();
    ResMgr::Instance->ShowBgSprite(node->Get<PictureComponent>());
}

void RoomView::ShowInstead(Ref<Node> place, Picture ground) {
    // Passing the same place again leaves it on and just updates the ground.
    if (_instead && _instead != place) _instead->SetOn(false);
    _instead = place;
    _insteadGround = ground;
    if (place) {
        place->SetParent(node, Keep::Local);
        place->SetOn(true);
    }
    ShowRoom();
}

void RoomView::OnAreaUnlock(int) {
    Rooms::Instance().Current().EnterNewRoom();
    ShowRoom();
}

// --- Building

Routine RoomView::Build(int task) {
    RoomLoader& loader = Rooms::Instance().Current();
    const Ref<Node> room = loader.RoomGo(), piece = loader.GetCacheNode(task);
    loader.PrepareNextNodes();
    co_await Seconds(ClearTime);
    if (piece) co_await PlayBuild(room, piece);  // without one the player goes on all the same
    SoundBase::Play("build_little_stars");
    // Without a piece there are no sparks, but the sound, the 0.2 + 0.2 seconds of waiting and the
    // event still happen.
    const Ref<Node> sparks = piece ? AreaEffect::Instance->PlayBuildSparks(piece->Find("Sparks")) : nullptr;
    co_await Seconds(SparksLead);
    EnumEvent::Dispatch(EventDefine::BuildShowFlyStar);
    // The reference empties once the sparks are destroyed. Without a piece it is empty from the
    // start, which ends the wait at once.
    co_await Until([&] { return !sparks; });
}

Routine RoomView::Replay() {
    const Ref<Node> room = Rooms::Instance().Current().RoomGo();
    if (room) co_await PlayReplay(room);
    const Ref<Node> sparks = room ? AreaEffect::Instance->PlayAllFinishSparks(room) : nullptr;
    co_await Until([&] { return !sparks; });
}
