#include "foundation/saves/runtime_data.h"

#include "engine/base/log.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"

namespace {

int Weight(const char* key, int level) {
    constexpr int DefaultWeight = 10;
    const auto& remote = FireBaseHelper::Instance();
    const auto levels = remote.GetArrayValue(RemoteInterstitialKey::Levels);
    size_t passed = 0;
    while (passed < levels.size() && levels[passed] <= level) passed++;
    const size_t band = passed > 0 ? passed - 1 : 0;
    const auto weights = remote.GetArrayValue(key);
    return band < weights.size() ? weights[band] : DefaultWeight;
}

}  // namespace

bool RuntimeData::InterstitialIsLock(int level) {
    return level < GlobalConf::GetInt(GlobalConfig::InterstitialAdsUnlock);
}

void RuntimeData::AddInterstitialWin(int level) {
    _interstitialWeight += Weight(RemoteInterstitialKey::WinValue, level);
    LogDebug("_interstitialWeight Win {}", _interstitialWeight);
}

void RuntimeData::AddInterstitialFail(int level) {
    _interstitialWeight += Weight(RemoteInterstitialKey::FailValue, level);
    LogDebug("_interstitialWeight Fail {}", _interstitialWeight);
}
