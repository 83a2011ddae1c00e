/*
 * Works out goals, progress and rewards of the newcomer stages from two saved numbers,
 * NewcomeGiftIndex and NewcomeTotalLv. NewcomeTotalLv holds only the wins not yet spent on a gift:
 * granting one subtracts its goal and moves the index on. Totals add the goals of the earlier
 * stages back, so claiming a gift doesn't set the progress back between stages.
 * GetNewcomeGiftAwardByIndex is the one function here that changes the save.
 */
#include "events/newcomer/newcome_gift_helper.h"

#include <algorithm>
#include <array>

#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"

namespace {

constexpr std::array ConfigKey = {GlobalConfig::NewcomeGift_1, GlobalConfig::NewcomeGift_2,
                                  GlobalConfig::NewcomeGift_3};
// Replaces the table while OldNewGift is set; including earlier stages, the goals are 3, 8 and 15.
constexpr std::array OldGiftMaxInt = {3, 5, 7};

int CurStage() {
    return User().NewcomeGiftIndex;
}

const char* GetConfigKeyByIndex(int stage) {  // null for a stage that doesn't exist
    return stage < 0 || stage >= NewcomeGiftHelper::Stages ? nullptr : ConfigKey[size_t(stage)];
}

std::span<const int> AwardNumbers(int stage) {
    const char* key = GetConfigKeyByIndex(stage);
    return key ? GlobalConf::GetArray(key) : std::span<const int>();
}

// Rounded down, so 5 of 8 gives 62. A count or goal of zero or less gives 0, which also avoids a
// division by zero.
int Progress(int count, int goal) {
    return count <= 0 || goal <= 0 ? 0 : int(float(count) / float(goal) * 100);
}

}  // namespace

int NewcomeGiftHelper::GetCurConfigMaxIntByIndex(int stage) {
    const size_t index = stage < 0 || stage >= Stages ? 0 : size_t(stage);
    const bool old = User().CompatibleData.OldNewGift;
    return old ? OldGiftMaxInt[index] : GlobalConf::GetInt(ConfigKey[index]);
}

// A stage out of range gives the goal of the first stage alone.
int NewcomeGiftHelper::GetAllMaxIntByIndex(int stage) {
    int all = 0;
    for (int i = 0; i <= (GetConfigKeyByIndex(stage) ? stage : 0); i++) all += GetCurConfigMaxIntByIndex(i);
    return all;
}

// At stage 1 with 2 unspent wins and a first goal of 3, the total is 3 + 2 = 5. At stage 0 there
// is nothing to add, and after the last stage only the unspent wins are returned.
int NewcomeGiftHelper::ReturnCurAllTotalLevel() {
    const auto& user = User();
    const bool isUnderway = user.NewcomeGiftIndex > 0 && user.NewcomeGiftIndex < Stages;
    return user.NewcomeTotalLv + (isUnderway ? GetAllMaxIntByIndex(user.NewcomeGiftIndex - 1) : 0);
}

int NewcomeGiftHelper::GetProgressByIndex(int stage) {
    const int goal = GetAllMaxIntByIndex(stage);
    return Progress(std::min(ReturnCurAllTotalLevel(), goal), goal);
}

bool NewcomeGiftHelper::IsStageReached(int stage) {
    return ReturnCurAllTotalLevel() >= GetAllMaxIntByIndex(stage);
}

std::string NewcomeGiftHelper::ProgressText(int stage) {
    const int needed = GetAllMaxIntByIndex(stage);
    return std::to_string(std::min(ReturnCurAllTotalLevel(), needed)) + "/" + std::to_string(needed);
}

int NewcomeGiftHelper::GetTotalProgress() {
    return Progress(ReturnCurAllTotalLevel(), GetAllMaxIntByIndex(Stages - 1));
}

RewardList NewcomeGiftHelper::GetConfigAwardByIndex(int stage) {
    return ParseRewards(AwardNumbers(stage));
}

int NewcomeGiftHelper::GetCurConfigMaxInt() {
    return GetCurConfigMaxIntByIndex(CurStage());
}

int NewcomeGiftHelper::GetCurConfigAllMaxInt() {
    return GetAllMaxIntByIndex(CurStage());
}

int NewcomeGiftHelper::GetCurProgress() {
    return GetProgressByIndex(CurStage());
}

RewardList NewcomeGiftHelper::GetCurConfigAward() {
    return GetConfigAwardByIndex(CurStage());
}

RewardList NewcomeGiftHelper::GetCurRemainAward() {
    RewardList all;
    for (int stage = std::max(CurStage(), 0); stage < Stages; stage++) {
        all = MergeRewards(all, GetConfigAwardByIndex(stage));
    }
    return all;
}

// Pass the current stage: the wins are checked against this stage's own goal, and the index goes
// up by one whichever stage is given. Wins beyond the goal carry over, so 4 wins with a goal of 3
// leave 1. The index stays unchanged if nothing is granted, which is how ClaimNewcomeGifts knows
// to stop.
void NewcomeGiftHelper::GetNewcomeGiftAwardByIndex(int stage) {
    auto& user = User();
    const int need = GetCurConfigMaxIntByIndex(stage);
    if (!user.IsInNewcomeGift() || user.NewcomeTotalLv < need || AwardNumbers(stage).empty()) return;
    const auto rewards = GetConfigAwardByIndex(stage);  // a malformed list pays nothing, but doesn't block later gifts
    const int coins = Inventory().AddRewards(rewards);
    user.NewcomeTotalLv -= need;
    user.NewcomeGiftIndex++;
    TAManager::CoinsChanged({TACoinBonus::NewComeGift, coins});
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::NewComeGift, PropModule::ReturnAttireCoinsNum(rewards)});
    user.Save();
}
