// Home task: a welcome-back gift for a player who returns after a week or more.
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/neighbours.h"
#include "inventory/prop_module.h"
#include "rewards/rewards_all_show_view.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int64_t Away = 7 * UtcTimeUtil::DaySecond, LongAway = 21 * UtcTimeUtil::DaySecond;
constexpr int BeginnerLevel = 30, LevelsToCome = 100;
constexpr int Balls = 10;  // extra shots, after a long absence

bool IsGiftWanted() {
    if (!VLDateOnline::IsUpdated()) return false;
    UserModule& user = User();
    const int64_t away = user.ReturnTime ? UtcTimeUtil::Now() - user.ReturnTime : 0;
    const bool isPlaying =
        user.Level > BeginnerLevel && GlobalConf::GetInt(GlobalConfig::LevelMaxValue) - user.Level >= LevelsToCome;
    if (user.ReturnGiftLevel == 0 && isPlaying && away >= Away) {
        user.SetReturnGiftLevel(away >= LongAway ? 2 : 1);
        Neighbours::onPlayerReturned();
    }
    user.UpdateCurReturnTime();
    return user.ReturnGiftLevel > 0;
}

std::span<const int> Gift() {
    return GlobalConf::GetArray(User().ReturnGiftLevel > 1 ? GlobalConfig::ReturnReward2 : GlobalConfig::ReturnReward1);
}

void ShowGift(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    const std::span<const int> gift = User().ReturnGiftLevel > 0 ? Gift() : std::span<const int>();
    if (gift.empty()) return done();
    const auto view =
        UIMgr::Instance->Open<RewardsAllShowView>("RewardsAndTopReward", PopType::CloseAll, PopupStyle::None);
    if (!view) return done();
    auto& inventory = Inventory();
    const RewardList rewards = ParseRewards(gift);
    TAManager::CoinsChanged({TACoinBonus::ReturnGift, inventory.AddRewards(rewards)});
    if (User().ReturnGiftLevel > 1) {
        inventory.Add(PropID::Moves, Balls);
        view->ShowTopRewards(PropID::Moves, Balls);
    }
    view->ShowRewards(rewards, {}, done);
    User().ClaimReturnGift();
}

const RegisterMainTask MainTaskReturnRewards({EMainTaskType::ReturnRewards, IsGiftWanted, ShowGift});

}  // namespace
