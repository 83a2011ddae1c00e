#include "events/video_machines/gacha_prize.h"

#include "core/random_helper.h"
#include "engine/base/log.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "services/ads/ads_module.h"

GachaPrize Gacha::RandomRewards() {
    auto& ads = Ads();
    const RewardList prizes = ParseRewards(GlobalConf::GetArray(GlobalConfig::GachaRewards));
    const int index = RandomHelper::RandomByArray(RewardRandom(), GlobalConf::GetArray(GlobalConfig::GachaWeight));
    Reward drawn = {PropID::AttireCoin, 0};
    if (size_t(index) < prizes.size()) {
        drawn = prizes[size_t(index)];
    } else {
        LogError("the capsule machine has no prize {}", index);
    }
    GachaPrize prize = {index, drawn.id, drawn.count, ads.IsGachaDouble()};
    if (prize.isDouble) prize.num *= 2;

    Inventory().Add(prize.id, prize.num);
    if (prize.id == PropID::AttireCoin) {
        TAManager::AttireCoinsChanged({TAAttireCoinBonus::Gacha, prize.num});
    }
    ads.AddDoubleGachaProgress();
    return prize;
}
