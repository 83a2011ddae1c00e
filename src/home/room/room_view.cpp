/*
 * Puts the current room or the treasure garden under this node and builds pieces into the room.
 * Returning from the garden runs in one coroutine, held by _loading and ended before another
 * change starts. UnLockNode starts Build, which fetches the piece, plays its animation and sparks
 * and then notifies the listeners. _isBuilding says that this notice is still owed, so that
 * OnDisable can deliver it when the coroutine is cut short.
 */
#include "home/room/room_view.h"

#include "assets/animation_controller.h"
#include "assets/main_object_loader.h"
#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "assets/webp_async_loader.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "home/main_loader.h"
#include "home/room/room_animations.h"
#include "home/room/room_girl.h"
#include "home/room/room_res_info.h"
#include "rewards/area_effect.h"
#include "ui/settings/praise_helper.h"

namespace {

const Registered<RoomView> RoomViewClass("RoomView");

constexpr double ClearTime = 0.2;  // seconds for the build screen to fade out
constexpr double SparksLead = 0.2;

// Asked anew at each use rather than stored, because the current loader may change when an area is
// unlocked.
RoomLoader& Loader() {
    return MainLoader::Instance().CurRoomLoader();
}

}  // namespace

void RoomView::OnStart() {
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, &RoomView::OnAreaUnlock});
    // A garden opened before OnStart keeps its place.
    if (!_treasureObj) ResumeArea();
}

void RoomView::OnDisable() {
    if (std::exchange(_isBuilding, false)) OnPlayClipEnd();  // deactivation has cancelled the coroutine
}

void RoomView::LoadArea() {
    const RoomLoader& loader = Loader();
    _curAreaName = loader.RoomName();
    if (_curAreaName.empty()) return LogHelp::LogError(LogLabel::System, "area id valid ={}", loader.Id());
    const Ref<Node> room = loader.RoomGo();
    if (!room) return;
    room->SetParent(node, Keep::Local);
    room->SetOn(true);
    // The room's background has to become the shared one first, since the next line shows the
    // shared one on this node.
    loader.LoadRoomBg();
    ResMgr::Instance->ShowBgSprite(node->Get<PictureComponent>());
}

void RoomView::DestoryArea() {
    Loader().Release();
    ReleaseBackdrops();
}

void RoomView::ReleaseBackdrops() const {
    for (const char* backdrop : {"Bg01.bytes", "Bg02.bytes"}) {
        WebpAsyncLoader::Instance().ReleaseSprite("AreaBg/Dim" + _curAreaName + backdrop);
    }
}

void RoomView::OnAreaUnlock(int) {
    // The keys are built from _curAreaName, so the old area's backdrops must be released before
    // LoadArea overwrites it.
    ReleaseBackdrops();
    MainLoader::Instance().EnterNewRoom();
    Loader().EnterNewRoom();
    LoadArea();
}

// --- The treasure garden

void RoomView::OpenTreasureArea(Ref<Node> garden) {
    // A pending return to the room would otherwise put the garden away again as soon as the room
    // had loaded.
    _loading.End();
    DestoryArea();
    _treasureObj = garden;
    garden->SetParent(node, Keep::Local);
    garden->SetOn(true);
    ResMgr::Instance->ShowBgSprite(node->Get<PictureComponent>());
    LogHelp::LogDebug(LogLabel::Treasure, "SceneBG SetTreasureBG!!");
}

void RoomView::DestoryTreasureArea() {
    LogHelp::LogDebug(LogLabel::Treasure, "DestoryTreasureArea");
    LeaveGarden(true);
}

void RoomView::LeaveGarden(bool destroys) {
    _loading.End();
    _loading = Run(LoadRoom(destroys));
}

Routine RoomView::LoadRoom(bool destroysGarden) {
    // The wait comes before the garden is switched off, so the garden stays in view until the room
    // is ready.
    if (!Loader().RoomGo()) co_await MainLoader::Instance().WaitLoadRoomRes();
    // Taking the reference out marks the garden as gone. Without one, as at the first start, the
    // room is simply shown.
    if (const Ref<Node> garden = std::exchange(_treasureObj, {})) {
        garden->SetOn(false);
        MainObjectLoader::Instance().Recycle(false);
        if (destroysGarden) {
            MainObjectLoader::Instance().RemoveKey(MainObjectLoader::Garden);
            garden->Destroy();
        }
    }
    LoadArea();
}

// --- Building

void RoomView::UnLockNode(int task) {
    _isBuilding = true;
    Run(Build(task));
}

// Even if assets are missing, this dispatches BuildShowFlyStar and OnPlayClipEnd, so the player is never stuck.
Routine RoomView::Build(int task) {
    // GetCacheNode may block until the piece is loaded, so it comes before the ClearTime wait and
    // not between the fade and the animation.
    const Ref<Node> room = Loader().RoomGo(), piece = Loader().GetCacheNode(task);
    if (piece) Loader().AddToRoom(piece);
    // Preloads for the tasks that follow while this piece is still being built.
    Loader().PrepareNextNodes();
    co_await Seconds(ClearTime);
    if (!room) {
        LogHelp::LogError(LogLabel::System, "room null = {}!", task);
    } else if (!piece) {
        LogHelp::LogError(LogLabel::System, "No find node = {}!", task);
    } else if (!piece->Get<AreaNodeInfo>()) {
        LogHelp::LogError(LogLabel::System, "{} miss AreaNodeInfo = {}!", _curAreaName, task);
    } else if (!room->Get<AnimationController>()) {
        LogHelp::LogError(LogLabel::System, "{} miss AnimationController = {}!", _curAreaName, task);
    } else {
        co_await PlayBuild(room, piece);
    }
    SoundBase::Play("build_little_stars");
    // Without a piece there are no sparks, and the wait for them below ends at once.
    const Ref<Node> sparks = piece ? AreaEffect::Instance->PlayBuildSparks(piece->Find("Sparks")) : nullptr;
    co_await Seconds(SparksLead);
    EnumEvent::Dispatch(EventDefine::BuildShowFlyStar);
    // The reference turns null when the sparks are destroyed, which marks their end.
    co_await Until([sparks] { return !sparks; });
    // Cleared before the listeners run, so if one of them disables this view, OnDisable doesn't
    // notify them a second time.
    _isBuilding = false;
    OnPlayClipEnd();
}

void RoomView::ReplayBuild() {
    // A request during a running replay is ignored.
    if (!_replaying) _replaying = Run(Replay());
}

Routine RoomView::Replay() {
    const Action finish = [] { EnumEvent::Dispatch(EventDefine::AreaReplayFinish); };
    if (const Ref<Node> room = Loader().RoomGo()) {
        PraiseHelper::UnlockScenePrepare();
        co_await PlayReplay(room);
        if (const Ref<RoomGirl> girl = room ? room->GetBelow<RoomGirl>() : nullptr) girl->Clap();
        // True means that the sparks have taken over the dispatch of finish. With no sparks, or a
        // room destroyed during the replay, the last line dispatches it, so listeners waiting for
        // the event still get it.
        if (room && AreaEffect::Instance->PlayAllFinishSparks(room, finish)) co_return;
    } else {
        LogHelp::LogError(LogLabel::System, "no room {}", _curAreaName);
    }
    finish();  // no sparks will dispatch it
}
