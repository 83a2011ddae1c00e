// Saved state of the Christmas, New Year and Valentine's Day offers: two packs for a limited time, the second with an
// exclusive outfit. Times are Unix seconds.
#pragma once
#include <array>
#include <cstdint>
#include <string_view>

#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class IAPProductID;
enum class TAPayScene;
enum class EventDefine;

struct SeasonalGiftFields {
    bool IsBuyGift1 = false, IsBuyGift2 = false;
    UnixTime BeginDate, EndDate;
    UnixTime NextPopTime;  // its popup opens automatically after this time
};

class SeasonalGift : public SavedFields<SeasonalGiftFields> {
public:
    struct Season {
        const char *key, *running;  // save key; name under which `IsRunning` is saved
        const char *view, *icon, *openLevel;
        const char* openLog;       // null logs nothing
        IAPProductID packs[3][2];  // by reward level
        bool hasLevels;
        TAPayScene payScene;
        EventDefine finishEvent;
        int outfit;  // unless the second pack names another
        int64_t length;
    };
    const Season& season;
    bool IsRunning = false;
    int RewardLevel = 1;  // Valentine only, 1 to 3: by the largest purchase when the offer began

    static std::array<SeasonalGift*, 3> All();
    std::string GetKey() const override { return season.key; }
    void InitDefaultData() override;

    bool IsWanted() const;  // its home task is due: to start the offer, or as the daily reminder
    void Open();
    void SetNextPopTime();
    void Buy(int pack);  // pack 1 or 2; ends the offer when both are bought
    void FinishWhenOver();
    void Finish();  // also dispatches the finish event
    IAPProductID Product(int pack) const;
    int Outfit() const;

    // For the developer panel
    void GmCloseIn(int seconds);
    void SubNextPopTimeCD();
    void ClearAllData();
    void GmSetRewardLevel(int level) { Store(RewardLevel, level); }

protected:
    explicit SeasonalGift(const Season& of) : season(of) {}
    Value Write() const override;
    std::string Read(const Value& from) override;

private:
    void SetRewardLevel();
    void JudgeFinish();
};

enum class GiftSeason { Christmas, NewYear, Valentine };
inline std::array<std::string_view, 3> NamesOf(GiftSeason) {
    return {"christmas", "newyear", "valentine"};
}
SeasonalGift& GiftOf(GiftSeason season);
