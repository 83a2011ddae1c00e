#include "foundation/remote_config/fire_base_helper.h"

#include "core/vl_string.h"
#include "engine/base/log.h"
#include "foundation/sdk.h"

namespace {

// `read` returns null for an invalid value, which is not cached.
template <class Values, class Read>
typename Values::mapped_type Cached(Values& cache, std::string_view key, Read read) {
    if (const auto found = cache.find(key); found != cache.end()) return found->second;
    const std::optional<typename Values::mapped_type> value = read();
    if (!value) return {};
    return cache.emplace(key, *value).first->second;
}

}  // namespace

const Value& FireBaseHelper::DefaultConf() {
    static const Value defaults = Value::Map{
        {RemoteVideoAdsKey::FreeLives, 5},
        {RemoteVideoAdsKey::StoreCoin, 2},
        {RemoteVideoAdsKey::LuckySpin, 5},
        {RemoteVideoAdsKey::FreeBooster, 10},
        {RemoteVideoAdsKey::PlayOn, 10},
        {RemoteVideoAdsKey::PlayOnMoreNum, 10},
        {RemoteVideoAdsKey::FreeSkillPowerAds, 10},
        {RemoteInterstitialKey::FailValue, "20,25,50"},
        {RemoteInterstitialKey::WinValue, "35,40,50"},
        {RemoteInterstitialKey::Levels, "41,145,251"},
        {RemoteAppInfo::LastestVersion, ""},
        {RemoteGameInfo::PraiseBuild, 1},
        {RemoteGameInfo::PraiseLevels, "101,301"},
        {RemoteVideoAdsKey::PlayOnAdsNum, 3},
        {FirebaseConstant::kConfigKeyAdMediation, 1},
        {FirebaseConstant::kConfigKeyAdMediationFill, 0},
        {FirebaseConstant::kConfigKeyAdANRUserCoolTime, 72},
        {RemoteGameInfo::SlowStartRange, ""},
        {RemoteVideoAdsKey::StartMagicAdsNum, 1},
        {RemoteGameInfo::MagicHatCoolTime, 172800},
        {RemoteGameInfo::MagicHatDuration, 172800},
        {RemoteGameInfo::RaceCoolTime, 0},
        {RemoteGameInfo::RaceDuration, 259200},
        {RemoteVideoAdsKey::DoubleCoinsAdsNum, 5},
        {RemoteVideoAdsKey::TurnTableCoolTime, 300},
        {RemoteVideoAdsKey::GachaAdsNum, 8},
        {RemoteVideoAdsKey::GachaCoolTime, 300},
        {FirebaseConstant::kConfigKeyAdConsentDisable, false},
    };
    return defaults;
}

// --- Start-up

RemoteConfigService& FireBaseHelper::Service() const {
    if (!_service) _service = MakeSdk<RemoteConfigService>();
    return *_service;
}

void FireBaseHelper::Init() {
    Service().CheckDependencies(OnMainThread(this, &FireBaseHelper::InitializeFirebase));
}

void FireBaseHelper::InitializeFirebase(std::string status) {
    if (status != RemoteConfigService::Available) {
        return LogError("Could not resolve all Firebase dependencies: {}", status);
    }
    Service().SetDefaults(DefaultConf(), OnMainThread(this, &FireBaseHelper::FetchDataAsync));
}

void FireBaseHelper::FetchDataAsync() {
    Service().Fetch(0, OnMainThread(this, &FireBaseHelper::FetchComplete));
}

void FireBaseHelper::FetchComplete() {
    if (Service().LastFetchStatus() != RemoteConfigService::FetchStatus::Success) return;
    Service().Activate(OnMainThread(this, &FireBaseHelper::OnActivated));
}

void FireBaseHelper::OnActivated() {
    _isActivated = true;
    ClearCache();
}

void FireBaseHelper::ClearCache() {
    _ints.clear();
    _booleans.clear();
    _strings.clear();
    _arrays.clear();
}

// --- Values

std::optional<int64_t> FireBaseHelper::ToInt(std::string_view text) {
    if (text.empty()) return 0;
    // The lenient parser would take the commas of a list for thousands separators.
    return text.find(',') == text.npos ? VLString::ParseInteger(text) : std::nullopt;
}

std::optional<bool> FireBaseHelper::ToBoolean(std::string_view text) {
    if (VLString::BoolValue(text)) return true;
    if (text.empty() || text == "0" || text == "false" || text == "False") return false;
    return std::nullopt;
}

int64_t FireBaseHelper::GetDefaultInt(std::string_view key) {
    const Value& value = DefaultConf()[key];
    return value.IsText() ? ToInt(value.Text()).value_or(0) : value.Integer(value.Bool());
}

bool FireBaseHelper::GetDefaultBoolean(std::string_view key) {
    const Value& value = DefaultConf()[key];
    return value.IsText() ? VLString::BoolValue(value.Text()) : value.Bool(value.Integer() != 0);
}

std::string FireBaseHelper::GetDefaultString(std::string_view key) {
    const Value& value = DefaultConf()[key];
    if (value.IsBool()) return value.Bool() ? "True" : "False";
    return value.IsNumber() ? std::to_string(value.Integer()) : value.Text();
}

int64_t FireBaseHelper::GetIntValue(std::string_view key) const {
    return Cached(_ints, key, [&] { return _isActivated ? ToInt(Service().GetValue(key)) : GetDefaultInt(key); });
}

bool FireBaseHelper::GetBooleanValue(std::string_view key) const {
    return Cached(_booleans, key,
                  [&] { return _isActivated ? ToBoolean(Service().GetValue(key)) : GetDefaultBoolean(key); });
}

std::string FireBaseHelper::GetStringValue(std::string_view key) const {
    return Cached(_strings, key, [&] { return _isActivated ? Service().GetValue(key) : GetDefaultString(key); });
}

std::vector<int> FireBaseHelper::GetArrayValue(std::string_view key) const {
    return Cached(_arrays, key, [&] {
        const std::string text = GetStringValue(key);
        return text.empty() ? std::vector<int>() : VLString::IntList(text);
    });
}
