// Saved state of the collect event. Won levels collect tomatoes from Monday to Thursday and juice from Friday to
// Sunday. A level's items stay pending (the Cache fields) until the home's progress bar has animated them. Times are
// Unix seconds.
#pragma once
#include <cstdint>

#include "events/collect/collect_award_conf.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class CollectType { Tomato, Drop };

struct CollectActFields {
    int GrandTotalNum = 0;  // periods started so far
    int CompleteLv = 0;     // levels won in this period
    int CollectNum = 0;
    CollectType Type{};
    UnixTime PeriodsEndTime;
    UnixTime PeriodsBeginTime;
    int CacheNum = 0;        // pending: collected in the last level, not yet in CollectNum
    int CacheDouble = 1;     // multiplier of the double-reward item
    int CacheDifficMul = 1;  // multiplier of the level's difficulty
};

struct CollectPeriod {
    CollectType type;
    int64_t endTime;  // its last second
};

class CollectActModule : public SavedFields<CollectActFields> {
public:
    std::string GetKey() const override;
    void Validate() override;

    static const CollectAwardConf& GetCollectConf(CollectType type);
    const CollectAwardConf& GetCurCollectConf() const { return GetCollectConf(Type); }
    bool IsTomato() const { return Type == CollectType::Tomato; }
    const CollectBaseConf* GetCollectConfByTotalNum() const;  // the stage in progress
    int GetCurCollectLevel() const;                           // its number

    static int OpenLevel();
    bool IsInCollectAct() const;                     // a period is running
    bool IsEndCollectAct() const;                    // all stages of the period are complete
    bool IsCanStarNewCollectActForMainTask() const;  // ignores pending items
    bool IsCanStarNewCollectAct() const;
    bool IsStartNewCollectForMainTask() const;  // the same, with a log line
    bool StartNewCollectAct();                  // the caller dispatches CollectStartNewAct
    static CollectPeriod CurPeriodsEndTime();   // type and end of a period that would start now

    void SaveCacheData(int num, bool isDouble, int difficulty);  // replaces the pending items
    void AddCompleteLv();
    bool IsUpgradeLevelAddNum(int num) const;  // whether `num` more would complete the stage
    // The pending items, with multipliers.
    int CacheTotal() const;
    // Rewards of the stages that the pending items complete, with gifts unpacked. Across several stages equal items are
    // summed, gold and lives first.
    RewardList CacheRewards() const;
    void ClaimCache();  // grants CacheRewards and adds the pending items to the total; idempotent
    void Clear();

private:
    bool IsOpened() const;
    void GetRewardCallback();
};

RewardList GiftContents(const RewardList& rewards);  // empty unless the first reward is a gift

CollectActModule& CollectEvent();
