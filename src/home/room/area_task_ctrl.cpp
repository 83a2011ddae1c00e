/*
 * Chooses which room thumbnails to load or release, and counts the affordable tasks. IsShowItem
 * splits the areas into those near the player's area and the rest; the first group is prepared and
 * the second released. An unlock moves that window, so it prepares again and notes the old area's
 * outdated picture in _recycleList for the next release.
 */
#include "home/room/area_task_ctrl.h"

#include <algorithm>

#include "assets/webp_async_loader.h"
#include "core/event_bus.h"
#include "foundation/tables/config_mgr.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "inventory/prop_module.h"

namespace {

// The member pointer selects the finished or the unfinished picture. A name "a" becomes
// "AreaSmall/a.bytes".
std::string Thumbnail(int area, std::string AreaBaseConf::*name) {
    const AreaBaseConf* conf = ConfigMgr::Get<AreaConf>().Find(area);
    return conf && !(conf->*name).empty() ? "AreaSmall/" + conf->*name + ".bytes" : "";
}

std::vector<std::string> Thumbnails(bool inWindow) {
    std::vector<std::string> keys;
    const int count = ConfigMgr::Get<AreaConf>().Count();
    for (int id = 1; id <= count; id++) {
        if (AreaTaskCtrl::IsShowItem(id, AreaProgress().Id, count) != inWindow) continue;
        const bool isDone = id < AreaProgress().Id || (id == AreaProgress().Id && AreaProgress().IsFinish());
        const std::string key = isDone ? AreaTaskCtrl::GetFullThumbnail(id) : AreaTaskCtrl::GetEmptyThumbnail(id);
        // The player's own area goes to the front, so that it is requested first.
        if (!key.empty()) keys.insert(id == AreaProgress().Id ? keys.begin() : keys.end(), key);
    }
    return keys;
}

}  // namespace

void AreaTaskCtrl::Init() {
    EnumEventIntParam::Register(EventDefine::AreaUnlock, {this, &AreaTaskCtrl::OnAreaUnlocked});
}

std::string AreaTaskCtrl::GetEmptyThumbnail(int area) {
    return Thumbnail(area, &AreaBaseConf::EmtpySmall);
}

std::string AreaTaskCtrl::GetFullThumbnail(int area) {
    return Thumbnail(area, &AreaBaseConf::SmallImage);
}

bool AreaTaskCtrl::IsShowItem(int index, int curIndex, int areaCount) {
    // With 10 areas, current area 1 shows 1 to 3, area 5 shows 4 to 6, and area 10 shows 9 and 10.
    if (curIndex == 1) return index <= 3;
    return index >= curIndex - 1 && (curIndex == areaCount || index <= curIndex + 1);
}

void AreaTaskCtrl::PrepareThumbnail3() {
    for (const std::string& key : Thumbnails(true)) WebpAsyncLoader::Instance().TryPrepare(key);
}

void AreaTaskCtrl::OnAreaUnlocked(int oldId) {
    // The old area is still inside the window but now uses its finished picture, so
    // Thumbnails(false) would not list this key.
    _recycleList.push_back(GetEmptyThumbnail(oldId));
    PrepareThumbnail3();
}

void AreaTaskCtrl::ReleaseThumbnail() {
    for (const std::string& key : std::exchange(_recycleList, {})) WebpAsyncLoader::Instance().ReleaseSprite(key);
    for (const std::string& key : Thumbnails(false)) WebpAsyncLoader::Instance().ReleaseSprite(key);
}

bool AreaTaskCtrl::HasUnlock() {
    return AreaProgress().IsFinish() && !AreaProgress().IsLastArea();
}

int AreaTaskCtrl::GetCanBuildNum() {
    // PeekNextTasks leaves out tasks that are already open, so no task is counted twice.
    std::vector<int> open = AreaProgress().PeekNextTasks();
    open.insert(open.end(), AreaProgress().CurTaskIds.begin(), AreaProgress().CurTaskIds.end());
    return int(std::ranges::count_if(open, [](int id) {
        const int cost = AreaProgress().GetTaskCost(id);
        // Each cost is compared with the whole balance: 3 stars and two tasks of 2 stars count as
        // 2. CurFinishId is skipped because it is still listed although it is finished.
        return id != AreaProgress().CurFinishId && cost > 0 && Inventory().IsEnough(PropID::Star, cost);
    }));
}
