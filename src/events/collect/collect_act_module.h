// The collect event: from Monday to Thursday won levels gather tomatoes, then juice until Sunday. What a level gathered
// waits until the bar at home has shown it. Times are Unix seconds.
#pragma once
#include <cstdint>

#include "events/collect/collect_award_conf.h"
#include "foundation/json_encrypt_data.h"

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

class CollectActModule : public SavedFields<CollectActFields> {
public:
    std::string GetKey() const override;

    static const CollectAwardConf& GetCollectConf(CollectType type);
    const CollectAwardConf& GetCurCollectConf() const { return GetCollectConf(Type); }
    int GetCurCollectLevel() const;  // the stage under way

    static int OpenLevel();
    bool IsInCollectAct() const;   // a period is running
    bool IsEndCollectAct() const;  // all of its stages are done
    bool IsBetweenPeriods() const;
    bool IsCanStarNewCollectAct() const { return IsBetweenPeriods() && CacheNum < 1; }
    bool StartNewCollectAct();                               // tells everybody. False when it can't begin
    static CollectType CurPeriodsEndTime(int64_t& endTime);  // of a period that began now

    void SaveCacheData(int num, bool isDouble, int difficulty);  // a won level's; takes the place of what waits
    void AddCompleteLv();
    int CacheTotal() const { return CacheNum * CacheDouble * CacheDifficMul; }
    void GetRewardCallback();  // what waits is counted. Its rewards are the caller's to grant
    void Clear();

private:
    bool IsOpened() const;
};
