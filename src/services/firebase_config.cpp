#include "services/firebase_config.h"

#include <utility>

#include "core/vl_string.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/app_info.h"
#include "foundation/sdk.h"

using namespace FirebaseConstant;

namespace {

FireBaseHelper& Helper() {
    return FireBaseHelper::Instance();
}

}  // namespace

void FirebaseManager::Init() {
    if (!std::exchange(_isInited, true)) VLThread::RunOnMainThread({this, &FirebaseManager::CheckDependencies});
}

void FirebaseManager::CheckDependencies() {
    Helper().Service().CheckDependencies(OnMainThread(this, &FirebaseManager::OnChecked));
}

void FirebaseManager::OnChecked(std::string status) {
    if (status != RemoteConfigService::Available) return;
    _analytics = MakeSdk<AppAnalytics>();
    FirebaseConfig::Instance().UpdateConfig();
}

void FirebaseConfig::UpdateConfig() {
    _isUpdated = false;
    Helper().Service().Fetch(std::nullopt, OnMainThread(this, &FirebaseConfig::FetchCompleted));
}

void FirebaseConfig::FetchCompleted() {
    if (Helper().Service().LastFetchStatus() != RemoteConfigService::FetchStatus::Success) return;
    Helper().Service().Activate(OnMainThread(this, &FirebaseConfig::UpdateConfigCompleted));
}

void FirebaseConfig::UpdateConfigCompleted() {
    _isUpdated = true;
    _cache.clear();
}

// `convert` returns nullopt for a value that must not be cached.
template <class T, class Convert>
T FirebaseConfig::GetForKey(std::string_view key, Convert convert) {
    const auto found = _cache.find(key);
    if (found != _cache.end() && std::holds_alternative<T>(found->second)) return std::get<T>(found->second);
    if (key.empty() || !FirebaseManager::Instance().IsInitialized()) return {};
    const std::optional<T> value = convert(Helper().Service().GetValue(key));
    if (value) _cache[std::string(key)] = *value;
    return value.value_or(T());
}

std::string FirebaseConfig::GetStringForKey(std::string_view key) {
    return GetForKey<std::string>(key,
                                  [](std::string text) { return text.empty() ? std::nullopt : std::optional(text); });
}

bool FirebaseConfig::GetBoolForKey(std::string_view key) {
    return GetForKey<bool>(key, FireBaseHelper::ToBoolean);
}

int64_t FirebaseConfig::GetLongForKey(std::string_view key) {
    return GetForKey<int64_t>(key, FireBaseHelper::ToInt);
}

double FirebaseConfig::GetDoubleForKey(std::string_view key) {
    return GetForKey<double>(key, VLString::ParseReal);
}

std::optional<VLVersion> FirebaseConfig::GetLatestVersion() {
    const std::string text = GetStringForKey(kConfigKeyLatestVersion);
    if (text.empty()) return std::nullopt;
    return VLVersion(text);
}

bool FirebaseConfig::IsNewVersionAvailable(bool onlyMajorVersion) {
    const std::optional<VLVersion> latest = GetLatestVersion();
    if (!latest) return false;
    const VLVersion running(AppRecord().CurrentAppVersionStr);
    return onlyMajorVersion ? latest->HigherThanTwo(running) : *latest > running;
}

bool FirebaseConfig::IsUpdatedAdMediationConfig() {
    return GetLongForKey(kConfigKeyAdMediation) != 0 || _isUpdated;
}

AdMediation FirebaseConfig::GetAdMediation() {
    return Helper().GetIntValue(kConfigKeyAdMediation) == 2 ? AdMediation::IronSource : AdMediation::Admob;
}

AdMediationFill FirebaseConfig::GetAdMediationFill() {
    return Helper().GetIntValue(kConfigKeyAdMediationFill) == 1 ? AdMediationFill::OnlyHigh : AdMediationFill::All;
}

int64_t FirebaseConfig::GetAdANRUserCoolTimeHours() {
    const int64_t hours = Helper().GetIntValue(kConfigKeyAdANRUserCoolTime);
    return hours != 0 || Instance().IsUpdated() ? hours : FireBaseHelper::GetDefaultInt(kConfigKeyAdANRUserCoolTime);
}

bool FirebaseConfig::IsAdConsentDisabled() {
    return Helper().GetBooleanValue(kConfigKeyAdConsentDisable);
}

bool FirebaseConfig::IsAdAutoCacheDisabled() {
    return Helper().GetBooleanValue(kConfigKeyAdAutoCacheDisabled);
}
