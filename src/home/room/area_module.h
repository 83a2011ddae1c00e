// The area being restored. Those before it are done, those behind it still locked.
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
    bool Received = false;           // its rewards were taken
    int CurFinishId = 0;             // a task just done whose followers aren't open yet
    std::vector<int> CurTaskIds;     // open tasks, in the order of the list; CurFinishId is still among them
    std::vector<int> FinishTaskIds;  // in the order in which they were done
    bool PaidOldPrices = true;       // a file without this field is from before the rooms became cheaper
};

class AreaModule : public SavedFields<AreaFields> {
public:
    AreaModule();
    ~AreaModule() override;
    std::string GetKey() const override;
    void Validate() override;
    void InitDefaultData() override;

    void InitConf();                          // reads the tasks of this area, and opens those that are due
    const AreaTaskConf& Tasks();              // of this area
    const TaskConf* GetTaskConfById(int id);  // none for an unknown one
    int GetTaskCost(int id);

    bool TaskIsFinish(int id) const;
    int ReturnFinishTaskNum() const { return int(FinishTaskIds.size()); }
    int ReturnAllTaskNum();
    int GetProgress();      // per cent
    int GetInitProgress();  // without the task just done
    bool IsFinish();        // never while its tasks can't be read
    bool IsFinishAndReceived() { return IsFinish() && Received; }

    // A task is done in two steps; whoever shows it may take its time between them, or begin again after a restart.
    void FinishTask(int id);            // dispatches AreaTaskFinish
    void PayTask(int id);               // the same, for its stars
    std::vector<int> GetNextTaskIds();  // opens what waited for it. Answers those
    void ClearFinishTaskId();
    std::vector<int> PeekNextTasks();  // what GetNextTaskIds would open

    RewardList GetCurFinishRewards() const;
    void ReceivedRewards();
    bool IsLastArea() const;
    void UnlockNewArea();                // dispatches AreaUnlock. Nothing while there is something left to do here
    std::string GetCurAreaName() const;  // its ResourceName; "" for an area that the table lacks
    void Clear();                        // saves nothing
    void ResetData(int area);
    void RefundOldPrices();  // once: the stars that what is built would cost less today

private:
    int Percent(int done);
    void OpenWhatIsDue();

    std::unique_ptr<AreaTaskConf> _tasks;
    int _tasksOf = 0;  // the area that they belong to
    bool _isReadable = false;
};

AreaModule& AreaProgress();  // the saved record
