#include "foundation/app_info.h"

#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "core/time_util.h"
#include "core/vl_version.h"
#include "engine/base/log.h"
#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<AppInfo> Registered;

constexpr int64_t Day = 86400;

}  // namespace

std::string AppInfo::GetKey() const {
    return "appinfo";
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
    constexpr int MostTimes = 3;
    const double since = VLDate::Timestamp() - LastPopupUMPDate;
    return AutoPopupUMPNum <= MostTimes && since >= double(AutoPopupUMPNum < 1 ? Day : 3 * Day);
}
