/*
 * Keeps the saved progress of the treasure garden and pays out its boxes and medals. Rounds and
 * boxes advance separately: AddGiftLevel counts a won round, while OpenBox spends keys and moves
 * on to the next box. A round's level is drawn from a pool that loses a level when it is won and
 * is refilled once empty. The draw is saved, as are the contents of a random box, so that
 * restarting the game changes neither. Keys and medals themselves lie in the inventory, so resets
 * must clear them there too.
 */
#include "events/treasure/gift_bag_module.h"

#include <algorithm>

#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/base/random.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf_mgr.h"
#include "inventory/prop_module.h"
#include "tutorial/guide_define.h"

namespace {

const RegisterRecord<GiftBagModule> GiftBagModuleRecord(RecordOwner::Player, 7);

constexpr int LastFixedBox = 17;  // later boxes have random contents
constexpr int LastMedal = 5;

void TakeAll(PropID item) {
    Inventory().Sub(item, Inventory().GetPropNum(item));
}

}  // namespace

GiftBagModule& Garden() {
    return DataManager::Get<GiftBagModule>();
}

std::string GiftBagModule::GetKey() const {
    return GlobalConfig::GiftBagDBName;
}

void GiftBagModule::Validate() {
    Limit(GiftLevel, 1);
    Limit(GiftAwardLevel, 1);
    Limit(MedalAwardLevel, 1, LastMedal);
    // Drops saved levels that the level table can't serve. For CurRangeLevel, 0 means that nothing
    // is drawn, so a bad value leads to a new draw.
    const auto isNoLevel = [](int level) { return level < 1 || LevelConfMgr::IsLevelMax(level); };
    std::erase_if(GiftLevelRangeList, isNoLevel);
    if (isNoLevel(CurRangeLevel)) CurRangeLevel = 0;
}

// --- Duration

bool GiftBagModule::IsTreasureTimeEnd() const {
    // The end second itself already counts as over.
    return EndTime <= UtcTimeUtil::Now();
}

int64_t GiftBagModule::TimeLeft() const {
    return IsTreasureTimeEnd() ? 0 : EndTime - UtcTimeUtil::Now();
}

void GiftBagModule::SetEndTime(int64_t endTime) {
    Store(EndTime, endTime);
}

void GiftBagModule::SetTreasureState(::TreasureState treasureState) {
    Store(TreasureState, treasureState);
}

void GiftBagModule::SetJoinTreasure() {
    // Joining again changes nothing, so JoinNum grows once per event; Reset reopens the way by
    // clearing IsOpenTreasure.
    if (IsOpenTreasure) return;
    LogHelp::LogDebug(LogLabel::Treasure, "OpenTreasure!!");
    IsOpenTreasure = true;
    JoinNum++;
    SetTreasureState(TreasureState::InActivity);
}

void GiftBagModule::SetIsInTreasureRoom(bool isIn) {
    LogHelp::LogDebug(LogLabel::Treasure, "SetIsInTreasureRoom : {}", isIn ? "True" : "False");
    Store(IsInTreasureRoom, isIn);
}

void GiftBagModule::SetIsAllowOpenTreasure(bool isAllow) {
    Store(IsAllowOpenTreasure, isAllow);
}

void GiftBagModule::Reset() {
    // Starts from default values and carries over only these four fields. A field added to
    // GiftBagFields is therefore lost here unless it is copied as well.
    GiftBagFields fresh;
    fresh.EndTime = EndTime;
    fresh.TreasureState = TreasureState;
    fresh.JoinNum = JoinNum;
    fresh.IsAllowOpenTreasure = IsAllowOpenTreasure;
    static_cast<GiftBagFields&>(*this) = fresh;
    TakeAll(PropID::GiftKey);
    TakeAll(PropID::Medal);
    Runtime().ClearRunMedal();
    Runtime().ClaerRunMedalInBtn();
    Save();
}

void GiftBagModule::FinishTreasure() {
    LogHelp::LogDebug(LogLabel::Treasure, "TreasureFinished!!");
    // Has to precede Reset, which carries the state over and saves it.
    TreasureState = TreasureState::Finished;
    Reset();
}

// --- Rounds

void GiftBagModule::InitGiftLevel() {
    constexpr int SkippedAtStart = 110, SkippedAtEnd = 60, SkipEvery = 20;
    LogHelp::LogDebug(LogLabel::Treasure, "InitGiftLevel!!");
    // A pool with levels left is kept, so this can be called freely; a forced refill must clear it
    // first.
    if (ReturnLevelNum() > 0) {
        LogHelp::LogDebug(LogLabel::Treasure, "GiftLevelRangeList.Count > 0， Count : {}", ReturnLevelNum());
        return;
    }
    // With a maximum level of 200 the last candidate is 140. Of levels 111 to 140, 130 is skipped
    // as the 20th, leaving 29, less those with a guide. A maximum of 170 or lower leaves the pool
    // empty.
    const int last = GlobalConf::GetInt(GlobalConfig::LevelMaxValue) - SkippedAtEnd;
    for (int level = SkippedAtStart + 1; level <= last; level++) {
        const bool hasGuide = !GuideDefine::GuideLevels(level).empty();
        if (!hasGuide && (level - SkippedAtStart) % SkipEvery != 0) GiftLevelRangeList.push_back(level);
    }
    Save();
}

int GiftBagModule::ReturnGiftLevel() {
    if (ReturnLevelNum() == 0) InitGiftLevel();
    // Draws only if no level is pending, so asking again before a win gives the same level.
    if (CurRangeLevel == 0) {
        DrawGiftLevel();
    } else {
        LogHelp::LogDebug(LogLabel::Treasure, "CurRangeLevel: {}", CurRangeLevel);
    }
    return CurRangeLevel;
}

void GiftBagModule::DrawGiftLevel() {
    // Zeros must go before the draw: drawing one would call SetCurGiftRangeLevel(0), which refills
    // the pool and comes back here. The drawn level stays in the pool until it is won.
    std::erase(GiftLevelRangeList, 0);  // only in a damaged save
    if (ReturnLevelNum() > 0) SetCurGiftRangeLevel(GiftLevelRangeList[size_t(RewardRandom().Below(ReturnLevelNum()))]);
}

void GiftBagModule::SetCurGiftRangeLevel(int level) {
    CurRangeLevel = level;
    if (level == 0) {
        GiftLevelRangeList.clear();
        InitGiftLevel();
        return DrawGiftLevel();
    }
    LogHelp::LogDebug(LogLabel::Treasure, "CurRangeLevel: {}", level);
    Save();
}

void GiftBagModule::RemoveFinishedLevel(int level) {
    std::erase(GiftLevelRangeList, level);
}

void GiftBagModule::AddGiftLevel() {
    GiftLevel++;
    // Needs CurRangeLevel before it is cleared. RemoveFinishedLevel doesn't save, so the Save
    // below covers all three changes.
    RemoveFinishedLevel(CurRangeLevel);
    CurRangeLevel = 0;
    Save();
}

// --- Boxes

int GiftBagModule::Keys() {
    return Inventory().GetPropNum(PropID::GiftKey);
}

std::string GiftBagModule::BoxKind() const {
    constexpr const char* Kinds[] = {"Crown", "Copper", "Silver", "Gold"};
    // The kinds repeat every four boxes: box 1 is Copper, 2 Silver, 3 Gold, 4 Crown and 5 Copper
    // again. The unsigned cast keeps the index from being negative.
    return Kinds[unsigned(GiftAwardLevel) % std::size(Kinds)];
}

int GiftBagModule::ReturnTreasureKeyNeed() const {
    return ConfigMgr::Get<TreasureGiftConf>().ReturnNeedKey(GiftAwardLevel);
}

int GiftBagModule::GetKeyProgress() const {
    const int need = ReturnTreasureKeyNeed();
    // The fraction is cut off: 2 of 3 keys give 66, and 5 of 4 give 125. A need of 0 gives 0
    // instead of a division by zero, so such a box isn't reported as due.
    return need ? int(float(Keys()) / float(need) * 100) : 0;
}

void GiftBagModule::SetOldProgress(int oldProgress) {
    GiftOldProgress = oldProgress;
    GiftOldKeyNum = Keys();
    Save();
}

RewardList GiftBagModule::ReturnTreasureAward() {
    const auto& table = ConfigMgr::Get<TreasureGiftConf>();
    if (GiftAwardLevel <= LastFixedBox) {
        const TreasureGiftBaseConf* row = table.Find(GiftAwardLevel);
        return row ? RewardList(row->Rewards) : RewardList();
    }
    if (RangeAwards.empty()) {  // all candidates except a random one
        // Random boxes alternate between two rows: box 18 uses row 18, box 19 row 19 and box 20
        // row 18 again. With four candidates and `without` at 2, entries 0, 1 and 3 are kept.
        const TreasureGiftBaseConf* row = table.Find(LastFixedBox + 1 + GiftAwardLevel % 2);
        const int count = row ? int(row->RandomBonus.size()) : 0, without = RewardRandom().Below(count);
        for (int i = 0; i < count; i++) {
            const Reward& reward = row->RandomBonus[size_t(i)];
            if (i != without) RangeAwards.push_back({reward.id, reward.count});
        }
        Save();
    }
    return ToRewards(RangeAwards);
}

bool GiftBagModule::OpenBox() {
    // Read before GiftAwardLevel moves on, since both the award and the need depend on it. The
    // keys are taken before anything is granted, so too few keys leave inventory and box level
    // unchanged.
    const RewardList award = ReturnTreasureAward();
    const int need = ReturnTreasureKeyNeed();
    if (need > 0 && !Inventory().Sub(PropID::GiftKey, need)) return false;
    for (const auto& [item, count] : award) {
        if (item == PropID::Medal) {
            Inventory().AddMedal(count);
        } else {
            Inventory().Add(item, count);
        }
    }
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Treasure, PropModule::ReturnAttireCoinsNum(award)});
    // Clears the stored contents only after they are granted; otherwise the next random box would
    // pay them again.
    ReSetRangeAward();
    TreasureGiftLevelUp();
    return true;
}

void GiftBagModule::ReSetRangeAward() {
    RangeAwards.clear();
    Save();
}

void GiftBagModule::TreasureGiftLevelUp() {
    GiftAwardLevel++;
    Save();
}

// --- Medals

int GiftBagModule::Medals() {
    return Inventory().GetPropNum(PropID::Medal);
}

bool GiftBagModule::IsMedalLevelMax() const {
    return MedalAwardLevel >= LastMedal;
}

int GiftBagModule::MedalNeed() const {
    // The price stands in the row of the next level, not the current one. The result is 0 at the
    // last level or without a row.
    const MedalBaseConf* next = IsMedalLevelMax() ? nullptr : ConfigMgr::Get<MedalConf>().Find(MedalAwardLevel + 1);
    return next ? next->MedalNum : 0;
}

void GiftBagModule::MedalLevelUp() {
    if (IsMedalLevelMax()) return;
    MedalAwardLevel++;
    Save();
}

bool GiftBagModule::RaiseMedal() {
    const int before = MedalAwardLevel;
    while (!IsMedalLevelMax() && Inventory().Sub(PropID::Medal, MedalNeed())) MedalLevelUp();
    return MedalAwardLevel != before;
}

bool GiftBagModule::GetMedalRewardsed() {
    if (!IsOpenTreasure || IsGetMedalRewards) return false;
    // The amount follows the level reached at this moment. Levels gained afterwards bring no more
    // gold, because the flag below blocks a second grant until it is reset.
    const int gold = ConfigMgr::Get<MedalConf>().ReturnGoldNumInReawrd(MedalAwardLevel);
    Inventory().Add(PropID::Gold, gold);
    IsGetMedalRewards = true;
    Save();
    TAManager::CoinsChanged({TACoinBonus::Treasure, gold});
    return true;
}

// --- For developers

void GiftBagModule::ResetGiftBagData() {
    // These and the state are set before Reset, which would otherwise carry their old values over.
    EndTime = JoinNum = 0;
    TreasureState = TreasureState::Unlock;
    Reset();
}

void GiftBagModule::SetLastGiftLevel() {
    // The level is fetched before the pool is replaced. Once it is won the pool is empty, and the
    // next ReturnGiftLevel refills it.
    GiftLevelRangeList = {ReturnGiftLevel()};
    Save();
}

void GiftBagModule::GmSetGiftLevel(int level) {
    Store(GiftLevel, level);
}

void GiftBagModule::GmResetGift() {
    GiftAwardLevel = 1;
    TakeAll(PropID::GiftKey);
    Save();
}

void GiftBagModule::GmResetMedal() {
    MedalAwardLevel = 1;
    // Lets the gold be granted again.
    IsGetMedalRewards = false;
    TakeAll(PropID::Medal);
    Save();
}
