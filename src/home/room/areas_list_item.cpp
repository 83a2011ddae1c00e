/*
 * Shows one room's state in a pooled row and catches up with the saved progress whenever the row
 * is enabled. After SetData, the next OnEnable redraws the row at once; later ones compare the
 * status on display with the saved one and count the bar up from the old percentage. When that
 * count ends and the room is finished, ResetStatus switches to the finished look. A click on
 * replay raises the loading view, then loads the room if needed and opens the replay.
 */
#include "home/room/areas_list_item.h"

#include "assets/sound_base.h"
#include "assets/webp_async_loader.h"
#include "core/game_theme.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "foundation/neighbours.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/neighbours.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/area_task_ctrl.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/progress_bar.h"

namespace {

const Registered<AreasListItem> AreasListItemClass("AreasListItem");

// The curtain over it blocks all input.
Routine LoadReplayResource() {
    co_await PhysicsStep();
    RoomLoader* loader = MainLoader::Instance().GetReplayLoader();
    if (!loader->IsCurRoom()) co_await loader->LoadFullRoomRes();
    UIMgr::Instance->ShowReplay();
    SoundBase::Play("replay_build");
}

}  // namespace

void AreasListItem::OnCreate() {
    _replayBtn->onClick.Add({this, &AreasListItem::OnReplayClick});
    _enterBtn->onClick.Add([] { Neighbours::returnToRoom(); });
}

void AreasListItem::SetData(int area) {
    _areaId = area;
    // Only marks the row; the drawing happens in the next OnEnable.
    _isReset = true;
}

AreaStatus AreasListItem::GetNewStatus() const {
    if (_areaId > AreaProgress().Id) return AreaStatus::Lock;
    return _areaId < AreaProgress().Id || AreaProgress().IsFinish() ? AreaStatus::Finish : AreaStatus::Building;
}

void AreasListItem::OnEnable() {
    // Area ids start at 1, and ResetStatus needs an existing row of the table.
    if (_areaId == 0) return;  // still unused in the pool
    const AreaStatus now = GetNewStatus();
    // The flag is cleared as it is read, so only the first showing after SetData skips the
    // animation.
    if (std::exchange(_isReset, false)) return ResetStatus(now);
    if (now == AreaStatus::Lock) return;
    if (Neighbours::isInGarden()) LogHelp::LogDebug(LogLabel::Treasure, "Areas.IsInTreasureRoom");
    // If the enter button is still on, the row was last drawn for the garden and needs a full
    // redraw after the return.
    if (Neighbours::isInGarden() || _enterBtn->node->IsOn()) return ResetStatus(now);
    if (_status == AreaStatus::Finish) return;
    if (_status == AreaStatus::Lock) {
        ResetStatus(AreaStatus::Building);
        // ResetStatus has just set the bar to the saved progress. Back at 0, a room at 20 percent
        // counts up from 0 to 20.
        _oldProgress = 0;
        SetProress(0);
    }
    // GetProgress describes the player's current area, which may already be a later one, so a
    // finished room takes a fixed 100.
    UpdateProgress(now == AreaStatus::Finish ? 100 : AreaProgress().GetProgress());
}

void AreasListItem::ResetStatus(AreaStatus status) {
    // A count still running would overwrite the values set below.
    _counting.Kill();
    _status = status;
    const std::string& name = ConfigMgr::Get<AreaConf>().Find(_areaId)->AreaName;
    if (!name.empty()) _areaName->SetKey("^" + name);
    // This is the current area's figure, so it fits only a room being built, the one status in
    // which JudgeBtnShow shows the bar.
    _oldProgress = AreaProgress().GetProgress();
    SetProress(float(_oldProgress));
    SetGray(status == AreaStatus::Lock);
    SetSmallImage();
    JudgeBtnShow();
}

// While the player is in the garden, their current room shows only the button that returns to it.
void AreasListItem::JudgeBtnShow() {
    const bool isAway = _areaId == AreaProgress().Id && Neighbours::isInGarden();
    _enterBtn->node->SetOn(isAway);
    _lock->SetOn(_status == AreaStatus::Lock);
    _progress->SetOn(!isAway && _status == AreaStatus::Building);
    _completed->SetOn(!isAway && _status == AreaStatus::Finish);
    _replay->SetOn(!isAway && _status == AreaStatus::Finish);
}

void AreasListItem::SetGray(bool isGray) {
    const std::pair<Ref<Image>, Color> tints[] = {
        {_smallImage, Rgb(0xd0d3ff)}, {_frame, Rgb(0xd5deff)}, {_ribbon, Rgb(0xcee0ff)}};
    for (const auto& [image, tint] : tints) {
        image->fields.grey = isGray;
        // The plain colour is written back too, since a pooled row may have shown a locked room
        // before.
        image->fields.color = isGray ? tint : Color();
    }
    _areaName->fields.tone = isGray ? Tone::LockedRoom : Tone::Room;
}

void AreasListItem::SetSmallImage() {
    const std::string key = _status == AreaStatus::Finish ? AreaTaskCtrl::GetFullThumbnail(_areaId)
                                                          : AreaTaskCtrl::GetEmptyThumbnail(_areaId);
    if (key.empty()) return LogHelp::LogError(LogLabel::System, "SetSmallImage {}", _areaId);
    _smallImage->SetPicture(WebpAsyncLoader::Instance().GetOrWaitLoad(key));
}

void AreasListItem::UpdateProgress(int progress) {
    if (progress < _oldProgress) LogHelp::LogError(LogLabel::System, "UpdateProgress back!! {}", _areaId);
    if (progress <= _oldProgress) return;
    _counting.Kill();
    // Passes the old value as the start and stores the target at once: during a count from 20 to
    // 40, _oldProgress is already 40, and a further call is measured against that.
    _counting =
        TweenValue(this, std::exchange(_oldProgress, progress), progress, 1, {this, &AreasListItem::SetProress});
    _counting.Then(this, [this] {
        // The status is read when the count ends, so the finished look appears only after the bar
        // has filled.
        if (GetNewStatus() == AreaStatus::Finish) ResetStatus(AreaStatus::Finish);
    });
}

void AreasListItem::SetProress(float percent) {
    SetBarPercent(*_handle, percent);
    // Fractions are cut off, so 37.9 reads "37%".
    _progressText->SetText(std::to_string(int(percent)) + "%");
}

void AreasListItem::OnReplayClick() {
    if (_loading) return;
    LoadingMgr::ShowLoadingView();
    MainLoader::Instance().SetReplayId(_areaId);
    _loading = UIMgr::Instance->Run(LoadReplayResource());  // on UIMgr, since this row may be recycled meanwhile
}
