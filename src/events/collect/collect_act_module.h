// The collect event: from Monday to Thursday won levels gather tomatoes, then juice until Sunday. What a level gathered
// waits until the bar at home has shown it. Times are Unix seconds.
#pragma once
#include <cstdint>
#include <vector>

#include "events/collect/collect_award_conf.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"

enum class CollectType { Tomato, Drop };

struct CollectActFields {
    int GrandTotalNum = 0;  // periods begun so far
    int CompleteLv = 0;     // levels won in this one
    int CollectNum = 0;
    CollectType Type{};
    int64_t PeriodsEndTime = 0;
    int64_t PeriodsBeginTime = 0;
    int CacheNum = 0;        // gathered in the last level and not yet counted
    int CacheDouble = 1;     // times what
    int CacheDifficMul = 1;  // and times what
};

struct CollectPeriod {
    CollectType type;
    int64_t endTime;  // its last second
};

class CollectActModule : public SavedFields<CollectActFields> {
public:
    static CollectActModule& Get();
    std::string GetKey() const override;
    void Validate() override;

    static const CollectAwardConf& GetCollectConf(CollectType type);
    const CollectAwardConf& GetCurCollectConf() const { return GetCollectConf(Type); }
    int GetCurCollectLevel() const;  // the stage under way

    static int OpenLevel();
    bool IsInCollectAct() const;                     // a period is running
    bool IsEndCollectAct() const;                    // all of its stages are done
    bool IsCanStarNewCollectActForMainTask() const;  // whatever waits
    bool IsCanStarNewCollectAct() const;
    bool IsStartNewCollectForMainTask() const;  // the same, with a log line
    bool StartNewCollectAct();                  // the caller dispatches CollectStartNewAct
    static CollectPeriod CurPeriodsEndTime();   // of a period that began now

    void SaveCacheData(int num, bool isDouble, int difficulty);  // a won level's; takes the place of what waits
    void AddCompleteLv();
    bool IsUpgradeLevelAddNum(int num) const;  // so many more would complete the stage
    int CacheTotal() const;
    // What the waiting yield wins, gifts unpacked. Of several stages equal items are summed, with gold and lives first.
    RewardList CacheRewards() const;
    void ClaimCache();  // grants that and counts the yield; a second call finds nothing
    void Clear();

private:
    bool IsOpened() const;
    void GetRewardCallback();
};

RewardList GiftContents(const RewardList& rewards);  // empty unless the first of them is a gift
