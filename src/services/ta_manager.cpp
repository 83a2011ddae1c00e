/*
 * Forwards game events and user properties to the analytics service, and keeps a stored record of
 * what the service was last told, so that an unchanged value isn't sent again. AppLaunch creates
 * the service, reports the start and registers for reports last. Events then arrive in OnEvent,
 * which updates the player's properties before it passes the event on. Changes gather in _data,
 * and SaveChanges writes them when they differ from _saved, the copy of what was last read or
 * written.
 */
#include "services/ta_manager.h"

#include <algorithm>

#include "core/phone.h"
#include "core/time_util.h"
#include "core/vl_language.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "rewards/prop_module.h"
#include "services/install.h"
#include "services/service_file.h"

namespace {

constexpr const char* File = "/tadata.bin";
constexpr int MainLevel = 1;  // of "level_type"

// An event without it, or with 0, says nothing.
constexpr std::pair<std::string_view, const char*> Amounts[] = {
    {"qz_coins_consume", "coins"},
    {"qz_coins_bonus", "coins"},
    {"qz_attire_coins_consume", "attire_coins"},
    {"qz_attire_coins_bonus", "attire_coins"},
    {"qz_collect_upgrade", "stage"},
    {"qz_exception", "exception_code"},
};

std::string LocalNow() {
    const std::tm now = VLDate::DateLocalFromTimestamp(VLDate::Timestamp());
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &now);
    return text;
}

// The range is half open, so midnight belongs to the day it begins. A LastGameTime of 0, as in a
// fresh record, is never today.
bool IsToday(double timestamp) {
    return timestamp >= double(TimeUtil::Today()) && timestamp < double(TimeUtil::Tomorrow());
}

}  // namespace

void TAData::EncodeWithCoder(VLEncoder& coder) const {
    // Only values that differ from the defaults are written. The keys are the stored format, so a
    // key must keep its field.
    if (!IsFirstLaunched) coder.Encode(false, "1");
    const std::pair<int, const char*> numbers[] = {
        {GameLanguage, "2"}, {UnlockLevel, "3"}, {Coins, "4"}, {ABTestTag, "7"}, {ABTestLevel, "8"}};
    for (const auto& [number, key] : numbers) {
        if (number) coder.Encode(number, key);
    }
    if (LastGameTime != 0) coder.Encode(LastGameTime, "5");
    if (IsVideoCompleted) coder.Encode(true, "6");
}

// The fallbacks must equal the defaults that EncodeWithCoder leaves out, or a skipped value would
// come back changed.
void TAData::InitWithCoder(const VLDecoder& coder) {
    IsFirstLaunched = coder.Decode("1", true);
    GameLanguage = coder.Decode("2", 0);
    UnlockLevel = coder.Decode("3", 0);
    Coins = coder.Decode("4", 0);
    LastGameTime = coder.Decode("5", 0.);
    IsVideoCompleted = coder.Decode("6", false);
    ABTestTag = coder.Decode("7", 0);
    ABTestLevel = coder.Decode("8", 0);
}

// _saved copies _data, which works because _data is declared first and so is initialised first.
TAManager::TAManager() : _data(ReadServiceFile<TAData>(File)), _saved(_data) {
    Cache.IsTestPlayer = StoredSettings().Int("TestPlayer") == 1;
}

TAManager::~TAManager() {
    // The listener is a bare pointer to this object, so it is withdrawn before the object is gone.
    ListenToReports(nullptr);
}

void TAManager::AppLaunch() {
    // With a service already made, a second call does nothing. For a test player none is made, and
    // no listener is registered.
    if (Cache.IsTestPlayer || _service) return;
    _service = MakeAnalyticsService();
    OnApplicationPause().Add({this, &TAManager::OnPause});
    // Reads the flag and clears it in one step, so the block below runs once per stored record.
    const bool isFirst = std::exchange(_data.IsFirstLaunched, false);
    if (isFirst) {
        SetUser("qz_channel", VLDeviceHelper::Market, UserChange::SetOnce);
        SetUser("qz_is_previous", !Cache.IsFirstOpen, UserChange::SetOnce);
        SetUser("qz_first_game_time", LocalNow(), UserChange::SetOnce);
        _data.Coins = -1;  // none are news too
    }
    Remember("qz_unlock_level", DataManager::Get<UserModule>().Level, &TAData::UnlockLevel);
    Remember("qz_language", int(VLLanguageManager::CurrentGameLanguage()), &TAData::GameLanguage);
    RememberProgress();
    ReportStart(false);
    SaveChanges();
    // Comes last because OnEvent and OnUser use _service without a check.
    ListenToReports(this);
}

void TAManager::OnPause(bool isAway) {
    constexpr double ShortBreak = 300;  // seconds
    if (isAway) return;
    RememberProgress();
    // The 300 seconds run from the last reported start. After a start at 1000, a return at 1200 on
    // the same day reports nothing, and one at 1300 reports a resume.
    if (!IsToday(_lastStart) || VLDate::Timestamp() - _lastStart >= ShortBreak) ReportStart(true);
    SaveChanges();
}

void TAManager::ReportStart(bool isResume) {
    _lastStart = VLDate::Timestamp();
    _service->Track("qz_app_start",
                    Value::Map{{"is_first_time", !isResume && Cache.IsFirstOpen}, {"is_resume", isResume}});
}

// --- What is known of the player

void TAManager::SetUser(const char* property, Value value, UserChange change) {
    _service->ChangeUser(change, property, value);
}

// The member pointer selects the field that holds the last sent value. On a fresh record a
// language of 0 equals the default and isn't sent, while 3 is stored and sent. Only memory changes
// here, so the caller must follow with SaveChanges.
void TAManager::Remember(const char* property, int value, int TAData::*known) {
    if (_data.*known == value) return;
    _data.*known = value;
    SetUser(property, value);
}

void TAManager::RememberProgress() {
    Remember("qz_coins", DataManager::Get<PropModule>().GetPropNum(PropID::Gold), &TAData::Coins);
    // Coins are compared on each call, but the time of play is sent only by the first call of a
    // day.
    if (IsToday(_data.LastGameTime)) return;
    _data.LastGameTime = VLDate::Timestamp();
    SetUser("qz_last_game_time", LocalNow());
}

void TAManager::OnUser(std::string_view property, const Value& value) {
    if (property == "qz_ab_test" || property == "qz_ab_test_level") {
        // The names are spelled out again below because Remember takes a C string, and a
        // string_view needn't end in a null.
        const bool isTag = property == "qz_ab_test";
        if (value.Int() > 0)
            Remember(isTag ? "qz_ab_test" : "qz_ab_test_level", value.Int(),
                     isTag ? &TAData::ABTestTag : &TAData::ABTestLevel);
        SaveChanges();
    } else {
        // What is told here is told once in a player's life.
        _service->ChangeUser(value.IsNone() ? UserChange::Remove : UserChange::SetOnce, property, value);
    }
}

// --- Events

void TAManager::OnEvent(std::string_view name, const Value& properties) {
    const auto amount = std::ranges::find(Amounts, name, &std::pair<std::string_view, const char*>::first);
    // Returns before anything is remembered or tracked: "qz_coins_bonus" with "coins" 0 leaves no
    // trace.
    if (amount != std::end(Amounts) && properties[amount->second].Integer() == 0) return;
    if (name == "qz_level_end" || name == "qz_tc_level_end") {
        if (properties["level_type"].Int() == MainLevel) {
            Remember("qz_unlock_level", properties["level_id"].Int(), &TAData::UnlockLevel);
        }
        RememberProgress();
    } else if (name == "qz_pay") {
        OnPay(properties);
    } else if (name == "qz_video_completed" && !std::exchange(_data.IsVideoCompleted, true)) {
        SetUser("qz_is_video_completed", true, UserChange::SetOnce);
    }
    SaveChanges();
    _service->Track(name, properties);
}

void TAManager::OnPay(const Value& pay) {
    // A payment of 0 changes neither the total nor the count, but still updates the last payment
    // below.
    if (pay["pay_money"].Real() > 0) {
        SetUser("qz_pay_total", pay["pay_money"], UserChange::Add);
        SetUser("qz_pay_times", 1, UserChange::Add);
    }
    if (pay["is_first_pay"].Bool()) {
        SetUser("qz_first_pay_level", pay["user_level"], UserChange::SetOnce);
        SetUser("qz_first_pay_time", LocalNow(), UserChange::SetOnce);
        SetUser("qz_first_pay_product", pay["product_id"], UserChange::SetOnce);
    }
    SetUser("qz_last_pay_level", pay["user_level"]);
    SetUser("qz_last_pay_time", LocalNow());
    RememberProgress();
}

void TAManager::SaveChanges() {
    // Compares all fields, so an event that changes none of them costs no file access.
    if (_data == _saved) return;
    _saved = _data;
    WriteServiceFile(File, _data);
}

void ReportAppLaunch() {
    TAManager::Instance().AppLaunch();
}
