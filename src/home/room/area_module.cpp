/*
 * Holds the building progress of one area and moves it forward step by step. The area's task table
 * is loaded when Tasks() first needs it, and again once Id differs from the area it was loaded
 * for. CurFinishId links the two halves of a build: FinishTask sets it, GetNextTaskIds opens tasks
 * from it, and ClearFinishTaskId zeroes it, so they must run in that order. Once the tasks are
 * done and the rewards claimed, UnlockNewArea starts the next area with fresh fields.
 */
#include "home/room/area_module.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_config.h"
#include "home/room/area_conf.h"
#include "home/room/area_task_conf.h"
#include "inventory/prop_module.h"

namespace {

const RegisterRecord<AreaModule> AreaModuleRecord(RecordOwner::Player, 3);

bool Contains(const std::vector<int>& ids, int id) {
    return std::count(ids.begin(), ids.end(), id) > 0;
}

}  // namespace

AreaModule::AreaModule() = default;
AreaModule::~AreaModule() = default;

std::string AreaModule::GetKey() const {
    return GlobalConfig::AreaDBName;
}

void AreaModule::Validate() {
    const auto& areas = ConfigMgr::Get<AreaConf>();
    // An empty table proves nothing about the saved area, so the progress is kept.
    if (areas.Find(Id) || areas.Rows().empty()) return;
    // With 10 areas, a saved 12 becomes area 10 and a saved 0 becomes area 1, both with their
    // progress reset.
    ResetData(Id < 1 ? 1 : areas.Count());  // the saved area is not in the table
}

void AreaModule::InitDefaultData() {
    CurTaskIds = {1};
}

const AreaTaskConf& AreaModule::Tasks() {
    if (!_tasks || _tasksOf != Id) InitConf();
    return *_tasks;
}

void AreaModule::InitConf() {
    _tasksOf = Id;
    _tasks = std::make_unique<AreaTaskConf>(Id);
    // If this fails, the open tasks stay as saved, and Tasks() does not try again while Id stays
    // the same.
    _isReadable = _tasks->LoadFile();
    if (_isReadable) OpenDueTasks();
}

// The table may have changed since the area was saved, or could not be read then. The room must stay finishable.
void AreaModule::OpenDueTasks() {
    // CurFinishId is finished but must stay in the list until ClearFinishTaskId removes it.
    std::erase_if(CurTaskIds, [this](int id) { return !_tasks->Find(id) || (TaskIsFinish(id) && id != CurFinishId); });
    for (const auto& [id, task] : _tasks->Rows()) {
        // CurFinishId counts as unfinished here, which leaves its successors for GetNextTaskIds to
        // open and return. A task without prerequisites is due at once.
        const bool isDue = std::ranges::all_of(
            task.PreIds, [this](int before) { return TaskIsFinish(before) && before != CurFinishId; });
        if (isDue && !TaskIsFinish(id) && !Contains(CurTaskIds, id)) CurTaskIds.push_back(id);
    }
}

const TaskConf* AreaModule::GetTaskConfById(int id) {
    return Tasks().Find(id);
}

int AreaModule::GetTaskCost(int id) {
    const TaskConf* task = GetTaskConfById(id);
    return task ? task->Cost : 0;
}

// --- Progress

bool AreaModule::TaskIsFinish(int id) const {
    return Contains(FinishTaskIds, id);
}

int AreaModule::ReturnAllTaskNum() {
    return int(Tasks().Rows().size());
}

int AreaModule::Percent(int done) {
    // Must come before the check of _isReadable, since this call may load the table and set that
    // flag.
    const int all = ReturnAllTaskNum();
    if (!_isReadable) return 0;
    // Fractions are cut off: 2 of 3 tasks give 66. A readable table without tasks counts as
    // complete.
    return all > 0 ? int(float(done) / float(all) * 100) : 100;
}

int AreaModule::GetProgress() {
    return Percent(ReturnFinishTaskNum());
}

int AreaModule::GetInitProgress() {
    // The comparison adds up as 0 or 1: with 2 of 4 tasks finished and one of them still pending,
    // this gives 25 instead of 50.
    return Percent(ReturnFinishTaskNum() - (CurFinishId > 0));
}

bool AreaModule::IsFinish() {
    // The count on the left may load the table, so _isReadable has to be read after it.
    return ReturnFinishTaskNum() >= ReturnAllTaskNum() && _isReadable;
}

// --- Building

void AreaModule::FinishTask(int id) {
    if (TaskIsFinish(id)) return;
    // Both fields are set before the event, so its listeners already see the task as finished.
    CurFinishId = id;
    FinishTaskIds.push_back(id);
    EnumEvent::Dispatch(EventDefine::AreaTaskFinish);
    Save();
}

void AreaModule::PayTask(int id) {
    FinishTask(id);
    Inventory().Sub(PropID::Star, GetTaskCost(id));
}

std::vector<int> AreaModule::PeekNextTasks() {
    std::vector<int> next;
    if (CurFinishId < 1) return next;
    for (int id : Tasks().GetTaskRearIds(CurFinishId)) {
        // The ids come from the same table, so the row exists.
        const std::vector<int>& before = GetTaskConfById(id)->PreIds;
        const bool isReady = std::all_of(before.begin(), before.end(), [&](int task) { return TaskIsFinish(task); });
        // A successor that also needs an unfinished task is left out, and so is one that is
        // already open. A second GetNextTaskIds therefore returns nothing.
        if (isReady && !Contains(CurTaskIds, id)) next.push_back(id);
    }
    return next;
}

std::vector<int> AreaModule::GetNextTaskIds() {
    if (CurFinishId < 1) return {};
    std::vector<int> next = PeekNextTasks();
    CurTaskIds.insert(CurTaskIds.end(), next.begin(), next.end());
    Save();
    return next;
}

void AreaModule::ClearFinishTaskId() {
    const auto done = std::find(CurTaskIds.begin(), CurTaskIds.end(), CurFinishId);
    if (done != CurTaskIds.end()) CurTaskIds.erase(done);
    // From here on PeekNextTasks finds nothing, so the successors must have been opened before.
    CurFinishId = 0;
    Save();
}

// --- The area

RewardList AreaModule::GetCurFinishRewards() const {
    const AreaBaseConf* area = ConfigMgr::Get<AreaConf>().Find(Id);
    return area ? area->CompletedRewards : RewardList();
}

void AreaModule::ReceivedRewards() {
    Received = true;
    Save();
}

bool AreaModule::IsLastArea() const {
    return ConfigMgr::Get<AreaConf>().IsLastArea(Id);
}

void AreaModule::Clear() {
    // Resets every saved field except Lock. Id falls back to 1, so ResetData sets it afterwards.
    static_cast<AreaFields&>(*this) = {.Lock = Lock};
}

void AreaModule::UnlockNewArea() {
    if (!IsFinishAndReceived() || IsLastArea()) return;
    // Kept because ResetData changes Id: when area 4 opens, the event carries 3.
    const int before = Id;
    ResetData(before + 1);
    EnumEventIntParam::Dispatch(EventDefine::AreaUnlock, before);
}

void AreaModule::ResetData(int area) {
    Clear();
    Id = area;
    // Needs the new Id and the emptied lists, from which it opens the tasks that have no
    // prerequisites.
    InitConf();
    Save();
}

std::string AreaModule::GetCurAreaName() const {
    LogHelp::LogDebug(LogLabel::System, "GetCurAreaName: {}", Id);
    const AreaBaseConf* area = ConfigMgr::Get<AreaConf>().Find(Id);
    if (!area) LogHelp::LogDebug(LogLabel::System, "GetCurAreaName 222: {}", Id);
    return area ? area->ResourceName : "";
}

AreaModule& AreaProgress() {
    return DataManager::Get<AreaModule>();
}
