// Saved building progress of the current area. Earlier areas are finished, later ones locked.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"

class AreaTaskConf;
struct TaskConf;

struct AreaFields {
    int Id = 1;
    bool Lock = false;
    bool Received = false;           // the completion rewards were claimed
    int CurFinishId = 0;             // a finished task whose successors are not open yet
    std::vector<int> CurTaskIds;     // open tasks, in the order of the list; CurFinishId is still among them
    std::vector<int> FinishTaskIds;  // in order of completion
};

class AreaModule : public SavedFields<AreaFields> {
public:
    AreaModule();
    ~AreaModule() override;
    std::string GetKey() const override;
    void Validate() override;
    void InitDefaultData() override;

    void InitConf();                          // loads this area's tasks and opens those that are due
    const AreaTaskConf& Tasks();              // of this area
    const TaskConf* GetTaskConfById(int id);  // null for an unknown id
    int GetTaskCost(int id);

    bool TaskIsFinish(int id) const;
    int ReturnFinishTaskNum() const { return int(FinishTaskIds.size()); }
    int ReturnAllTaskNum();
    int GetProgress();      // percent
    int GetInitProgress();  // percent, not counting CurFinishId
    bool IsFinish();        // false if the task table can't be read
    bool IsFinishAndReceived() { return IsFinish() && Received; }

    // Finishing a task takes two steps, so that the UI can animate between them or resume after a restart: first
    // FinishTask or PayTask, then GetNextTaskIds and ClearFinishTaskId.
    void FinishTask(int id);            // dispatches AreaTaskFinish
    void PayTask(int id);               // FinishTask, and deducts the stars
    std::vector<int> GetNextTaskIds();  // opens the successors of CurFinishId and returns them
    void ClearFinishTaskId();
    std::vector<int> PeekNextTasks();  // what GetNextTaskIds would open

    RewardList GetCurFinishRewards() const;
    void ReceivedRewards();
    bool IsLastArea() const;
    void UnlockNewArea();                // dispatches AreaUnlock. No effect until the rewards are claimed
    std::string GetCurAreaName() const;  // its ResourceName; "" for an area that the table lacks
    void Clear();                        // does not save
    void ResetData(int area);

private:
    int Percent(int done);
    void OpenDueTasks();

    std::unique_ptr<AreaTaskConf> _tasks;
    int _tasksOf = 0;  // the area that _tasks was loaded for
    bool _isReadable = false;
};

AreaModule& AreaProgress();  // the saved record
