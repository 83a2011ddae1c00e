#include "events/sign_in/sign_act_module.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/base/random.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/config_rows.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/wardrobe/role_clothes_config.h"
#include "home/wardrobe/role_cloths_view.h"
#include "inventory/prop_conf.h"
#include "inventory/prop_module.h"

namespace {

const RegisterRecord<SignActModule> SignActModuleRecord(RecordOwner::Player, 6);

constexpr int SignInOutfit = 10;
constexpr int64_t DaySeconds = GlobalConfig::DailySecondsPerDay;

RewardList PairsOf(std::span<const int> numbers) {
    return ParseRewards(numbers.first(numbers.size() / 2 * 2));
}

}  // namespace

std::string SignAwardConf::GetName() const {
    return "SignConf";
}

std::string SignActModule::GetKey() const {
    return GlobalConfig::SignActDBName;
}

void SignActModule::Validate() {
    const bool isValid = std::ranges::all_of(_awardProp, [](const auto& day) {
        return ConfigMgr::Get<PropConf>().Find(day.second.Award.Id) && day.second.Award.Num > 0;
    });
    if (!isValid) _awardProp.clear();  // the fixed rewards remain until the next draw
}

Value SignActModule::Write() const {
    return WriteRecord(_awardProp);
}

std::string SignActModule::Read(const Value& from) {
    return ReadRecord(from, _awardProp);
}

std::vector<Prop> SignActModule::GetSignAwardList(int day) {
    RefreshSignAward();
    std::vector<Prop> list;
    const SignBaseConf* row = ConfigMgr::Get<SignAwardConf>().Find(day);
    if (!row) return list;
    const SignAward* drawn = _awardProp.Find(day);
    if (drawn && drawn->Award.Id == PropID::RoleClothes) {
        list = {{PropID::Gold, 200}, {PropID::InfiniteLife, 1800}};
    } else {
        for (const auto& [id, count] : PairsOf(row->FixedBonus)) list.push_back({id, count});
    }
    if (drawn) list.push_back(drawn->Award);
    return list;
}

bool SignActModule::RefreshSignAward() {
    auto& user = User();
    // Only the server time ends a streak: the device's clock may be wrong, and its day begins at another time.
    if (!VLDateOnline::IsUpdated() && user.RefreshSignTime > 0) return false;
    const int64_t today = user.GetTodayZeroByZone();
    if (user.SignDayTime >= today || user.RefreshSignTime >= today) return false;
    if (user.SignDayTime + DaySeconds >= today && user.SignNum != LastSignDay) return false;
    RandomSignAward();
    user.InitRefreshSignTime();
    return true;
}

void SignActModule::RandomSignAward() {
    auto& user = User();
    const bool canWinOutfit =
        !user.IsHaveClothes(SignInOutfit) && user.Level >= GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
    _awardProp.clear();
    for (const auto& [day, row] : ConfigMgr::Get<SignAwardConf>().Rows()) {
        const RewardList candidates = PairsOf(row.RandomBonus);
        if (candidates.empty()) continue;
        Prop award = {PropID::RoleClothes, SignInOutfit};
        if (day == LastSignDay && canWinOutfit) {
            if (!user.IsHaveActivityClothes(SignInOutfit)) user.AddActivitiesClothes(SignInOutfit);
            if (RoleClothsView::Instance)
                RoleClothsView::Instance->ReSortingClothesList(RoleClothesConfig::SignClothes);
        } else {
            const Reward& drawn = candidates[size_t(RewardRandom().Below(int(candidates.size())))];
            award = {drawn.id, drawn.count};
        }
        _awardProp[day] = {award, day};
    }
    Save();
}

bool HasSignedToday() {
    const auto& user = User();
    return user.SignDayTime >= user.GetTodayZeroByZone();
}

int64_t TimeToNextSign() {
    return User().SignDayTime + DaySeconds - UtcTimeUtil::Now();
}

bool SignInDaily() {
    if (!VLDateOnline::IsUpdated() || HasSignedToday()) return false;
    auto& user = User();
    const int64_t today = user.GetTodayZeroByZone();
    const bool signedYesterday = user.SignDayTime + DaySeconds == today;
    user.SignNum = signedYesterday ? user.SignNum % LastSignDay + 1 : 1;
    user.SignDayTime = today;
    user.Save();

    auto rewards = SignIn().GetSignAwardList(user.SignNum);
    const bool hasOutfit = !rewards.empty() && rewards.back().Id == PropID::RoleClothes;
    const int outfit = hasOutfit ? rewards.back().Num : 0;
    if (hasOutfit) {
        rewards.pop_back();
        user.AddClothes(outfit);
        user.SubActivitiesClothes(outfit);
        user.SetNewClothesIndex(outfit);
    }
    const int coins = Inventory().AddRewardsByProps(rewards);
    if (hasOutfit) {  // after the items, so that listeners see the whole reward
        EnumEvent::Dispatch(EventDefine::GetNewClothes);
        TAManager::AttireClothesGet(outfit, TAAttireClothesFrom::Activity);
    }
    TAManager::CoinsChanged({TACoinBonus::DailyBonus, coins});
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::DailyBonus, PropModule::ReturnAttireCoinsNum(rewards)});
    EnumEvent::Dispatch(EventDefine::SignInSuc);
    return true;
}

SignActModule& SignIn() {
    return DataManager::Get<SignActModule>();
}
