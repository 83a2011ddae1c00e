#include "events/video_machines/turntable_prize.h"

#include <array>

#include "core/log_help.h"
#include "core/random_helper.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_module.h"
#include "services/ads/ads_module.h"

namespace {

using enum PropID;

constexpr int SpinsPerGift = 5, BoostersBegin = 12, SkillsBegin = 20;  // the last two are player levels

struct {
    TurntablePrize prize;
    std::array<int, SpinsPerGift - 1> weights;  // indexed by spins since the last gift
    bool isBooster = false;
} constexpr Prizes[] = {
    {{Gold, 30, 2}, {200, 150, 100, 50}},
    {{Gold, 50, 5}, {150, 170, 180, 150}},
    {{Life, 1, 6}, {200, 150, 100, 50}},
    {{InfiniteLife, 900, 3}, {150, 170, 170, 150}},
    {{InfiniteFiveMoves, 900, 1}, {100, 120, 150, 200}, true},
    {{InfiniteThreeBall, 900, 4}, {100, 120, 150, 200}, true},
    {{InfiniteEnergy, 900, 7}, {100, 120, 150, 200}, true},
};

struct {
    PropID id;
    int num, weight, firstLevel;
} constexpr SuperPrizes[] = {
    {Gold, 200, 30, 0},
    {InfiniteLife, 1800, 30, 0},
    {FiveMovesBooster, 2, 10, BoostersBegin},
    {ThreeBallBooster, 2, 10, BoostersBegin},
    {EnergyBooster, 2, 10, BoostersBegin},
    {RocketGun, 1, 5, SkillsBegin},
    {RainbowBall, 1, 5, SkillsBegin},
};

TurntablePrize SuperGiftRandom(int level) {
    std::vector<int> weights;
    for (const auto& each : SuperPrizes) weights.push_back(level >= each.firstLevel ? each.weight : 0);
    const auto& drawn = SuperPrizes[size_t(RandomHelper::RandomByArray(RewardRandom(), weights))];
    return {drawn.id, drawn.num, TurntablePrize::SuperSlot};
}

}  // namespace

TurntablePrize Turntable::GetRandomID(int progress, int level) {
    const size_t spin = size_t(std::max(progress, 0) % SpinsPerGift);
    if (spin == SpinsPerGift - 1) return SuperGiftRandom(level);
    std::vector<int> weights;
    for (const auto& each : Prizes) {
        weights.push_back(level >= BoostersBegin || !each.isBooster ? each.weights[spin] : 0);
    }
    return Prizes[size_t(RandomHelper::RandomByArray(RewardRandom(), weights))].prize;
}

void Turntable::RewardEffect(const TurntablePrize& prize) {
    if (prize.id == Life) {
        User().AddEnergy(prize.num, true);
        return;
    }
    Inventory().Add(prize.id, prize.num);
    if (prize.id == Gold) TAManager::CoinsChanged({TACoinBonus::LuckySpin, prize.num});
}

void Turntable::GetReward() {
    TAManager::CoinsChanged({TACoinBonus::LuckySpin, Inventory().AddRewards(TurntableGiftRewards)});
    Ads().MarkClaimTurntableGift();
    LogHelp::LogDebug(LogLabel::TurnTable, "FinishReward!!");
}
