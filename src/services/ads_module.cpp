#include "services/ads_module.h"

#include "core/time_util.h"
#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<AdsModule> Registered;

}  // namespace

std::string AdsModule::GetKey() const {
    return "ads";
}

bool AdsModule::Load() {
    const bool isNew = JsonEncryptData::Load();
    if (isNew) {
        NextTime = TimeUtil::Tomorrow();
        Save();
    } else {
        CheckReset();
    }
    if (TurnNum > 0) {
        TurnTableAllNum = TurnProgress = TurnNum;
        TurnNum = 0;
        Save();
    }
    return isNew;
}

void AdsModule::CheckReset() {
    if (TimeUtil::Now() >= NextTime) ResetData();
}

void AdsModule::ResetData() {
    NextTime = TimeUtil::Tomorrow();
    FreeGoldNum = FreeLivesNum = FreeFiveMovesNum = FreeBoosterNum = FreeSkillNum = 0;
    AdsStartJokerNum = DoubleCoinsAdsNum = GachaAdsNum = DoubleGachaNum = TurnTableAllNum = 0;
    NextTurnTime = 0;
    IsGetTurnGift = NeedToClearDoubleGacha = false;
    Save();
}
