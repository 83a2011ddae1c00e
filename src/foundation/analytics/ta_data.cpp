#include "foundation/analytics/ta_data.h"

#include "core/time_util.h"

namespace {

constexpr const char *CoderKeyIsFirstLaunched = "1", *CoderKeyGameLanguage = "2", *CoderKeyUnlockLevel = "3",
                     *CoderKeyCoins = "4", *CoderKeyLastGameTime = "5", *CoderKeyIsVideoCompleted = "6",
                     *CoderKeyABTestTag = "7", *CoderKeyABTestLevel = "8";

}  // namespace

void TAData::EncodeWithCoder(VLEncoder& coder) const {
    const auto unlessZero = [&](auto value, const char* key) {
        if (value) coder.Encode(value, key);
    };
    if (!IsFirstLaunched) coder.Encode(false, CoderKeyIsFirstLaunched);
    unlessZero(int(GameLanguage), CoderKeyGameLanguage);
    unlessZero(UnlockLevel, CoderKeyUnlockLevel);
    unlessZero(Coins, CoderKeyCoins);
    unlessZero(LastGameTime, CoderKeyLastGameTime);
    unlessZero(IsVideoCompleted, CoderKeyIsVideoCompleted);
    unlessZero(int(ABTestTag), CoderKeyABTestTag);
    unlessZero(int(ABTestLevel), CoderKeyABTestLevel);
}

void TAData::InitWithCoder(const VLDecoder& coder) {
    *this = {.IsFirstLaunched = coder.Decode(CoderKeyIsFirstLaunched, true),
             .GameLanguage = VLLanguageType(coder.Decode(CoderKeyGameLanguage, 0)),
             .UnlockLevel = coder.Decode(CoderKeyUnlockLevel, 0),
             .Coins = coder.Decode(CoderKeyCoins, 0),
             .LastGameTime = coder.Decode(CoderKeyLastGameTime, 0.),
             .IsVideoCompleted = coder.Decode(CoderKeyIsVideoCompleted, false),
             .ABTestTag = ::ABTestTag(coder.Decode(CoderKeyABTestTag, 0)),
             .ABTestLevel = ::ABTestLevel(coder.Decode(CoderKeyABTestLevel, 0))};
}

bool TAData::IsToday(double timestamp) {
    return timestamp >= double(TimeUtil::Today()) && timestamp < double(TimeUtil::Tomorrow());
}
