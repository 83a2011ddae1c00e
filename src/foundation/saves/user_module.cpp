#include "foundation/saves/user_module.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/string_util.h"
#include "core/time_util.h"
#include "engine/base/log.h"
#include "foundation/cache.h"
#include "foundation/player_avatar_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/setting_data.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<UserModule> UserModuleRecord(RecordOwner::Player, 2);

constexpr int64_t PraiseSeconds = 2 * GlobalConfig::DailySecondsPerDay;

bool Contains(const std::vector<int>& list, int index) {
    return std::ranges::count(list, index) > 0;
}

}  // namespace

std::string UserModule::GetKey() const {
    return GlobalConfig::UserDBName;
}

void UserModule::Validate() {
    Limit(Level, 1);
    Limit(Energy, 0, GetMaxEnergy());
    Limit(SignNum, 0, 7);
    Limit(ContinuousWin, 0, MaxWinStreak);
    Limit(ReturnGiftLevel, 0, 2);
    for (int* count : {&ContinuousFail, &NewcomeTotalLv, &NewcomeGiftIndex, &PraiseNum}) Limit(*count, 0);
    if (!PlayerAvatarHelper::IsAvatar(AvatorPath)) AvatorPath.clear();
    if (!PlayerAvatarHelper::IsFrame(FramePath)) FramePath.clear();
}

int UserModule::GetEnergy() {
    if (StartRecoverTime == 0) {
        Energy = GetMaxEnergy();
        return Energy;
    }
    const int64_t gained = (TimeUtil::Now() - StartRecoverTime) / GetRecoverCD();
    if (gained < 1) return Energy;  // below 0: the clock was set back
    if (gained >= GetMaxEnergy() - Energy) {
        Energy = GetMaxEnergy();
        StartRecoverTime = 0;
    } else {
        Energy += int(gained);
        StartRecoverTime += gained * GetRecoverCD();
    }
    Save();
    return Energy;
}

bool UserModule::DelEnergy(int value) {
    if (HasInfiniteEnergy() || GetEnergy() < value) return false;
    if (Energy >= GetMaxEnergy()) StartRecoverTime = TimeUtil::Now();
    Energy -= value;
    Save();
    return true;
}

bool UserModule::AddEnergy(int value, bool needSave) {
    if (HasInfiniteEnergy() || Energy >= GetMaxEnergy()) return false;
    Energy += value;
    if (Energy >= GetMaxEnergy()) {
        Energy = GetMaxEnergy();
        StartRecoverTime = 0;
    }
    EnumEvent::Dispatch(EventDefine::UserAddEnergy);
    if (needSave) Save();
    return true;
}

int64_t UserModule::GetRecoverTime() {
    return IsFull() ? 0 : StartRecoverTime + GetRecoverCD() - TimeUtil::Now();
}

bool UserModule::HasInfiniteEnergy() {
    const int64_t now = TimeUtil::Now();
    if (InfiniteEndTime > 0 && InfiniteEndTime < now) {
        InfiniteEndTime = InfiniteStartTime = 0;
        Save();
    }
    return InfiniteEndTime > 0 && InfiniteStartTime <= now;
}

int64_t UserModule::GetInfiniteTime() const {
    return InfiniteEndTime - TimeUtil::Now();
}

void UserModule::AddInfiniteTime(int seconds) {
    if (seconds <= 0) return;
    AddEnergy(GetMaxEnergy(), false);
    const int64_t now = TimeUtil::Now();
    if (InfiniteStartTime <= now && now < InfiniteEndTime) {
        InfiniteEndTime += seconds;
    } else {
        InfiniteStartTime = now;
        InfiniteEndTime = now + seconds;
    }
    EnumEvent::Dispatch(EventDefine::UserAddInfinite);
    Save();
}

void UserModule::CloseInfiniteEnergy() {
    InfiniteEndTime = TimeUtil::Now();
    Save();
}

bool UserModule::InitZone() {
    if (LocalZone >= -12 && LocalZone <= 12) return false;
    LocalZone = UtcTimeUtil::LocalZone();
    return true;
}

int UserModule::TryGetLocalZone() {
    InitZone();
    return LocalZone;
}

int64_t UserModule::GetTodayZeroByZone() const {
    return UtcTimeUtil::GetTodayZeroByZone(LocalZone);
}

void UserModule::InitRefreshSignTime() {
    InitZone();
    RefreshSignTime = GetTodayZeroByZone();
    SignNum = 0;
    Save();
}

void UserModule::InitSignTestData() {
    RefreshSignTime = SignDayTime = 0;
    Store(SignNum, 0);
}

void UserModule::jumpNextSign() {
    RefreshSignTime = 0;
    Store(SignDayTime, SignDayTime - GlobalConfig::DailySecondsPerDay);
}

bool UserModule::IsInNewcomeGift() const {
    constexpr int FirstBuild = 1033, Stages = 3;
    return Setting().AdsAppCode >= FirstBuild && NewcomeGiftIndex < Stages;
}

void UserModule::NextLevel() {
    Level++;
    AddNewcomeTotalLevel();
}

void UserModule::SetGuideId(int id) {
    if (id <= 999) return;
    MainGuideId = id;
    Save();
}

void UserModule::SetRechargeFlag() {
    if (HasRecharge) return;
    HasRecharge = true;
    Save();
}

void UserModule::AddPraiseNum() {
    PraiseNum++;
    PrePraiseTime = TimeUtil::Now();
    Save();
}

void UserModule::SetFinishPraise() {
    PraiseNum = 3;
    Save();
}

void UserModule::SetPraiseInit() {
    IsFinishFirstPraise = false;
    Store(PraiseNum, 0);
}

bool UserModule::IsBeyondTime() const {
    return TimeUtil::Now() - PrePraiseTime >= PraiseSeconds;
}

void UserModule::SetPlayerName(const std::string& name) {
    PlayerName = StringUtil::MyEscapeURL(name);
    Save();
}

std::string UserModule::GetPlayerName() const {
    return StringUtil::UrlDecoded(PlayerName);
}

std::string UserModule::GetPlayerAvatar() const {
    return AvatorPath.empty() ? PlayerAvatarHelper::AvatarPathList[0] : AvatorPath;
}

std::string UserModule::GetPlayerFrame() const {
    return FramePath.empty() ? PlayerAvatarHelper::FramePathList[0] : FramePath;
}

int UserModule::GetRoleIndex() {
    if (RoleIndex < 1) SetRoleClothes(1);
    return RoleIndex;
}

void UserModule::SetRoleClothes(int index) {
    RoleIndex = index;
    Save();
}

bool UserModule::IsHaveClothes(int index) const {
    return Contains(RoleClothesList, index);
}

void UserModule::AddClothes(int index) {
    AddTo(RoleClothesList, index, "Save Same Clothes");
}

bool UserModule::IsHaveActivityClothes(int index) const {
    return Contains(InActivitiesClotehsList, index);
}

void UserModule::AddActivitiesClothes(int index) {
    AddTo(InActivitiesClotehsList, index, "Save Same Activity Clothes");
}

void UserModule::SubActivitiesClothes(int index) {
    if (std::erase(InActivitiesClotehsList, index)) Save();
}

bool UserModule::IsAlRedayShowTipClothes(int index) const {
    return Contains(AlreadyShowRedClothesList, index);
}

void UserModule::AddAlRedayShowTipClothes(int index) {
    AddTo(AlreadyShowRedClothesList, index, "Save Same Activity Clothes");
}

void UserModule::SubAlRedayShowTipClothes(int index) {
    if (std::erase(AlreadyShowRedClothesList, index)) Save();
}

void UserModule::AddTo(std::vector<int>& list, int index, const char* duplicateMessage) {
    if (Contains(list, index)) {
        LogDebug("{}", duplicateMessage);
        return;
    }
    list.push_back(index);
    Save();
}

void UserModule::SetNewClothesIndex(int index) {
    NewClothesIndex = index;
    Save();
    EnumEvent::Dispatch(EventDefine::NewClothesTip);
}

void UserModule::AddContinuousFailNum() {
    ContinuousFail++;
    Save();
}

void UserModule::ClearContinuousFailNum() {
    ContinuousFail = 0;
    Save();
}

bool UserModule::IsOpenWinStreak() const {
    return Level >= GlobalConf::GetInt(GlobalConfig::WinSteakOpenLevel);
}

void UserModule::AddContinuousWinNum() {
    if (!IsOpenWinStreak()) return;
    ContinuousWin = std::min(Cache.WinStreakNum + 1, MaxWinStreak);
    Cache.WinStreakNum = 0;
    Save();
}

void UserModule::ClearContinuousWinNum() {
    if (!IsOpenWinStreak()) return;
    ContinuousWin = 0;
    Save();
}

void UserModule::ClearCacheWinNum() {
    Cache.WinStreakNum = 0;
    Cache.IsMagicBoxRainBall = false;
}

void UserModule::UpdateCurReturnTime() {
    ReturnTime = UtcTimeUtil::Now();
    Save();
}

void UserModule::SetReturnGiftLevel(int level) {
    ReturnGiftLevel = level;
    Save();
}

bool UserModule::SetInitUseTime(int milliseconds) {
    if (StartUseTime > 0) return false;
    StartUseTime = milliseconds;
    Save();
    return true;
}

bool UserModule::ResetInitUseTime() {
    if (StartUseTime < 1) return false;
    StartUseTime = -1;
    return true;
}

UserModule& User() {
    return DataManager::Get<UserModule>();
}

void UserModule::AddNewcomeTotalLevel() {
    if (IsInNewcomeGift()) NewcomeTotalLv++;
}

void UserModule::ResetNewCome() {
    NewcomeTotalLv = NewcomeGiftIndex = 0;
    Save();
}

void UserModule::TestSetReturnTime(int daysAgo) {
    ReturnTime = UtcTimeUtil::Now() - daysAgo * UtcTimeUtil::DaySecond;
    SetReturnGiftLevel(0);
}
