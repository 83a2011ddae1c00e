#include "foundation/saves/app_info.h"

#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/base/log.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/install.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<AppInfo> AppInfoRecord(RecordOwner::App, 3);

// Each applies to players from before its version. If they skipped several versions, all apply in this order.
const struct {
    VLVersion before;
    void (*apply)(UserModule& user);
} Migrations[] = {
    {{1, 22, 0},
     [](UserModule& user) {
         user.CompatibleData.OldNewGift = true;
         user.ABTestData.SetABTestTag(ABTestTag::None);
     }},
    {{1, 23, 0},
     [](UserModule& user) {
         user.CompatibleData.OldBuildGuide = true;
         if (user.ResetInitUseTime()) TAManager::ResetStartUseTime();
     }},
    {{1, 24, 0}, [](UserModule& user) { user.CompatibleData.OldMagicHat = user.CompatibleData.OldGameGoldGet = true; }},
    {{1, 27, 0},
     [](UserModule& user) {
         auto& old = user.CompatibleData;
         old.OldClothesGuide = old.OldCakeOpen = old.OldSignOpen = old.OldRaceConfig = true;
     }},
    {{1, 37, 0},
     [](UserModule& user) {
         user.ABTestData.SetABTestTag(ABTestTag::Unknow);  // to be assigned again
         user.CompatibleData.OldBuySkill = user.CompatibleData.OldGoldPassOpen = true;
     }},
};

}  // namespace

std::string AppInfo::GetKey() const {
    return GlobalConfig::AppInfoDBName;
}

bool AppInfo::Load() {
    _isLoaded = true;
    return JsonEncryptData::Load();
}

bool AppInfo::UpdateVersion() {
    const std::string text = Platform().version;
    const VLVersion stored(CurrentAppVersionStr), running(text);
    LogDebug("UpdateVersion->{}", text);
    if (!_isLoaded) {
        ChangeVersion(text);
        return false;
    }
    if (stored.IsSame(running)) {
        LogDebug("UpdateVersion IsSame->{} {}", text, CurrentAppVersionStr);
        return false;
    }
    if (stored > running) {
        LogError("Version Error {}  {}", CurrentAppVersionStr, text);
        CurrentAppVersionStr = text;
        Save();
        return false;
    }
    ChangeVersion(text);
    return true;
}

void AppInfo::MigratePlayer() {
    const VLVersion old(CurrentAppVersionStr);
    auto& user = User();
    const bool isUpdate = UpdateVersion();
    if (isUpdate) {
        for (const auto& migration : Migrations) {
            if (old < migration.before) migration.apply(user);
        }
    }
    if (user.ABTestData.TryGetTag() || isUpdate) user.Save();
}

void AppInfo::ChangeVersion(const std::string& version) {
    const VersionParams change = {CurrentAppVersionStr, version};
    _isLoaded = true;
    CurrentAppVersionStr = version;
    Save();
    EnumEventParams::Dispatch(EventDefine::AppVersionChange, change);
}

void AppInfo::DidUMPConsentObtain() {
    if (LastPopupUMPDate != 0) return;
    LastPopupUMPDate = VLDate::Timestamp();
    Save();
}

void AppInfo::AddAutoPopupUMPConsentTimes() {
    AutoPopupUMPNum++;
    LastPopupUMPDate = VLDate::Timestamp();
    Save();
}

bool AppInfo::ShouldAutoPopupUMPConsent() const {
    constexpr int MaxTimes = 4;
    constexpr int64_t Day = UtcTimeUtil::DaySecond;
    const double since = VLDate::Timestamp() - LastPopupUMPDate;
    return AutoPopupUMPNum < MaxTimes && since >= double(AutoPopupUMPNum < 1 ? Day : 3 * Day);
}

void MigratePlayerVersion() {
    AppRecord().MigratePlayer();
}

AppInfo& AppRecord() {
    return DataManager::Get<AppInfo>();
}
