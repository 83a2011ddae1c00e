#include "events/treasure/gift_bag_module.h"

#include <algorithm>

#include "core/time_util.h"
#include "core/vl_string.h"
#include "engine/base/random.h"
#include "events/install.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/neighbours.h"
#include "foundation/saved_fields.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"
#include "rewards/prop_module.h"
#include "tutorial/guide_define.h"

namespace {

const RegisterRecord<GiftBagModule> Registered;

constexpr int LastOwnBox = 17;  // what is in those behind it is drawn
constexpr int LastMedal = 5;

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}
PropModule& Inventory() {
    return DataManager::Get<PropModule>();
}
void TakeAll(PropID item) {
    Inventory().Sub(item, Inventory().GetPropNum(item));
}

// --- What a round brings

}  // namespace

std::string GiftBagModule::GetKey() const {
    return "giftroom";
}

// --- Its time

int64_t GiftBagModule::OfferEnd() {
    return VLString::Int64Value(GlobalConf::GetString(GlobalConfig::TreasureEndTime));
}

bool GiftBagModule::JudgeOpenTreasure() {
    return LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level) && UtcTimeUtil::Now() < OfferEnd();
}

bool GiftBagModule::IsTreasureTimeEnd() const {
    return TimeLeft() <= 0;
}

int64_t GiftBagModule::TimeLeft() const {
    return EndTime - UtcTimeUtil::Now();
}

void GiftBagModule::InitEndTime() {
    constexpr int64_t Least = UtcTimeUtil::HourSecond;
    if (IsOpenTreasure || OfferEnd() == 0) return;
    const int64_t now = UtcTimeUtil::Now();
    EndTime = OfferEnd() > now ? std::max(OfferEnd(), now + Least) : OfferEnd();
    Save();
}

void GiftBagModule::JudgeNewEvent() {
    if (IsOpenTreasure || OfferEnd() == 0) return;
    if (OfferEnd() != EndTime) TreasureState = TreasureState::Unlock;
    EndTime = OfferEnd();
    if (IsTreasureTimeEnd()) TreasureState = TreasureState::Finished;
    Save();
}

void GiftBagModule::SetJoinTreasure() {
    if (IsOpenTreasure) return;
    TreasureState = TreasureState::InActivity;
    IsOpenTreasure = true;
    JoinNum++;
    Save();
}

void GiftBagModule::SetIsInTreasureRoom(bool isIn) {
    if (IsInTreasureRoom == isIn) return;
    IsInTreasureRoom = isIn;
    Save();
}

void GiftBagModule::Reset() {
    GiftBagFields fresh;
    fresh.EndTime = EndTime;
    fresh.TreasureState = TreasureState;
    fresh.JoinNum = JoinNum;
    static_cast<GiftBagFields&>(*this) = fresh;
    TakeAll(PropID::GiftKey);
    TakeAll(PropID::Medal);
    DataManager::Runtime().RunMedal = DataManager::Runtime().RunMedalInBtn = 0;
    Save();
}

void GiftBagModule::FinishTreasure() {
    TreasureState = TreasureState::Finished;
    Reset();
}

// --- Its rounds

void GiftBagModule::InitGiftLevel() {
    constexpr int Before = 110, Behind = 60, Skipped = 20;
    const int last = GlobalConf::GetInt(GlobalConfig::LevelMaxValue) - Behind;
    for (int level = Before + 1; level <= last; level++) {
        const bool explains = !GuideDefine::GuideLevels(level).empty();
        if (!explains && (level - Before) % Skipped != 0) GiftLevelRangeList.push_back(level);
    }
}

int GiftBagModule::ReturnGiftLevel() {
    if (CurRangeLevel) return CurRangeLevel;
    if (GiftLevelRangeList.empty()) InitGiftLevel();
    if (GiftLevelRangeList.empty()) return 0;
    CurRangeLevel = GiftLevelRangeList[size_t(BoardRandom().Below(int(GiftLevelRangeList.size())))];
    Save();
    return CurRangeLevel;
}

void GiftBagModule::AddGiftLevel() {
    GiftLevel++;
    std::erase(GiftLevelRangeList, CurRangeLevel);
    CurRangeLevel = 0;
    Save();
}

// --- Boxes

std::string GiftBagModule::BoxKind() const {
    constexpr const char* Kinds[] = {"Crown", "Copper", "Silver", "Gold"};
    return Kinds[unsigned(GiftAwardLevel) % std::size(Kinds)];
}

int GiftBagModule::ReturnTreasureKeyNeed() const {
    return ConfigMgr::Get<TreasureGiftConf>().ReturnNeedKey(GiftAwardLevel);
}

int GiftBagModule::GetKeyProgress() const {
    const int need = ReturnTreasureKeyNeed();
    return need ? int(float(Inventory().GetPropNum(PropID::GiftKey)) / float(need) * 100) : 0;
}

void GiftBagModule::SetOldProgress() {
    const int progress = GetKeyProgress();
    GiftOldProgress = progress > 100 ? progress - 100 : progress;
    GiftOldKeyNum = Inventory().GetPropNum(PropID::GiftKey);
    Save();
}

std::vector<int> GiftBagModule::ReturnTreasureAward() {
    const auto& table = ConfigMgr::Get<TreasureGiftConf>();
    if (GiftAwardLevel <= LastOwnBox) {
        const TreasureGiftBaseConf* row = table.Find(GiftAwardLevel);
        return row ? row->Rewards : std::vector<int>();
    }
    if (RangeAwards.empty()) {  // all but one of what may be in it
        const TreasureGiftBaseConf* row = table.Find(LastOwnBox + 1 + GiftAwardLevel % 2);
        const int pairs = row ? int(row->RandomBonus.size() / 2) : 0, without = RewardRandom().Below(pairs);
        for (int i = 0; i < pairs; i++) {
            const int* pair = &row->RandomBonus[size_t(2 * i)];
            if (i != without) RangeAwards.push_back({PropID(pair[0]), pair[1]});
        }
        Save();
    }
    std::vector<int> award;
    for (const Prop& prop : RangeAwards) award.insert(award.end(), {int(prop.Id), prop.Num});
    return award;
}

bool GiftBagModule::OpenBox() {
    const std::vector<int> award = ReturnTreasureAward();
    const int need = ReturnTreasureKeyNeed();
    if (need > 0 && !Inventory().Sub(PropID::GiftKey, need)) return false;
    for (size_t i = 0; i + 1 < award.size(); i += 2) {
        const PropID item = PropID(award[i]);
        item == PropID::Medal ? Inventory().AddMedal(award[i + 1]) : void(Inventory().Add(item, award[i + 1]));
    }
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Treasure, PropModule::ReturnAttireCoinsNum(award)});
    RangeAwards.clear();
    GiftAwardLevel++;
    Save();
    return true;
}

// --- Medals

bool GiftBagModule::IsMedalLevelMax() const {
    return MedalAwardLevel >= LastMedal;
}

int GiftBagModule::MedalNeed() const {
    const MedalBaseConf* next = IsMedalLevelMax() ? nullptr : ConfigMgr::Get<MedalConf>().Find(MedalAwardLevel + 1);
    return next ? next->MedalNum : 0;
}

int GiftBagModule::MedalGold(int step) const {
    const MedalBaseConf* row = ConfigMgr::Get<MedalConf>().Find(step);
    return row && row->Rewards.size() > 1 ? row->Rewards[1] : 0;
}

bool GiftBagModule::MedalLevelUp() {
    if (IsMedalLevelMax() || !Inventory().Sub(PropID::Medal, MedalNeed())) return false;
    MedalAwardLevel++;
    Save();
    return true;
}

int GiftBagModule::GetMedalRewards() {
    if (IsGetMedalRewards) return 0;
    const int gold = MedalGold(MedalAwardLevel);
    Inventory().Add(PropID::Gold, gold);
    IsGetMedalRewards = true;
    Save();
    TAManager::CoinsChanged({TACoinBonus::Treasure, gold});
    return gold;
}

// --- For developers

void GiftBagModule::ResetGiftBagData() {
    EndTime = JoinNum = 0;
    TreasureState = TreasureState::Unlock;
    Reset();
}

void GiftBagModule::SetLastGiftLevel() {
    GiftLevelRangeList = {ReturnGiftLevel()};
    Save();
}

void GiftBagModule::GmResetGift() {
    GiftAwardLevel = 1;
    TakeAll(PropID::GiftKey);
    Save();
}

void GiftBagModule::GmResetMedal() {
    MedalAwardLevel = 1;
    IsGetMedalRewards = false;
    TakeAll(PropID::Medal);
    Save();
}

void BeginTreasureLevel(GameDataMgr& run) {
    if (!Event().IsInTreasureRoom) return;
    run.Report.JoinNum = Event().JoinNum;
    run.Report.RoundId = Event().GiftLevel;
    Event().SetOldProgress();
    DataManager::Runtime().RunMedalInBtn = 0;
}

void PayTreasureWin(GameDataMgr& run) {
    if (!Event().IsInTreasureRoom) return;
    Event().AddGiftLevel();
    const int count = run.IsDoubleReward() ? 2 : 1;
    Inventory().AddMedal(count);
    Inventory().Add(PropID::GiftKey, count);
    DataManager::Runtime().IsDoubleTreasure = run.IsDoubleReward();
}

void InstallTreasure() {
    AskNeighbours().treasureLevel = [] { return Event().IsInTreasureRoom ? Event().ReturnGiftLevel() : 0; };
    AskNeighbours().treasureRound = [] { return Event().IsInTreasureRoom ? Event().GiftLevel : 0; };
}
