// The packs of Christmas, New Year and Valentine's Day. Times are Unix seconds.
#pragma once
#include <cstdint>

#include "foundation/json_encrypt_data.h"

struct ChristmasGiftFields {
    bool IsBuyGift1 = false, IsBuyGift2 = false;
    int64_t BeginDate = 0, EndDate = 0;
    int64_t NextPopTime = 0;
    bool IsInChristmas = false;  // the offer runs
};
struct NewYearGiftFields {
    bool IsBuyGift1 = false, IsBuyGift2 = false;
    int64_t BeginDate = 0, EndDate = 0;
    int64_t NextPopTime = 0;
    bool IsInNewYear = false;
};
struct ValentineGiftFields {
    bool IsBuyGift1 = false, IsBuyGift2 = false;
    int64_t BeginDate = 0, EndDate = 0;
    int64_t NextPopTime = 0;
    bool IsInValentine = false;
    int RewardLevel = 1;  // 1 to 3, by the highest price paid so far
};

class ChristmasGiftModule : public SavedFields<ChristmasGiftFields> {
public:
    std::string GetKey() const override;
};
class NewYearGiftModule : public SavedFields<NewYearGiftFields> {
public:
    std::string GetKey() const override;
};
class ValentineGiftModule : public SavedFields<ValentineGiftFields> {
public:
    std::string GetKey() const override;
};
