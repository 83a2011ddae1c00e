#include "foundation/fire_base_helper.h"

#include "core/vl_string.h"

const Value& FireBaseHelper::DefaultConf() {
    static const Value defaults = Value::Map{
        {"video_ad_free_lives", 5},
        {"video_ad_store_coin", 2},
        {"video_ad_lucky_spin", 5},
        {"video_ad_free_booster", 10},
        {"video_ad_play_on", 10},
        {"video_ad_play_on_more", 10},
        {"video_ad_free_skillpower", 10},
        {"interstitial_ad_fail_value", "20,25,50"},
        {"interstitial_ad_win_value", "35,40,50"},
        {"interstitial_ad_levels", "41,145,251"},
        {"appinfo_lastest_version", ""},
        {"gameinfo_praise_build", 1},
        {"gameinfo_praise_levels", "101,301"},
        {"video_ad_play_on_num", 3},
        {"ad_mediation", 1},
        {"ad_mediation_fill", 0},
        {"ad_anr_cool_hours", 72},
        {"gameinfo_slow_start_range", ""},
        {"video_ad_magichat_start_num", 1},
        {"gameinfo_magichat_cooltime", 172800},
        {"gameinfo_magichat_duration", 172800},
        {"gameinfo_race_cooltime", 0},
        {"gameinfo_race_duration", 259200},
        {"video_ad_double_coins_num", 5},
        {"video_ad_turntable_cooltime", 300},
        {"video_ad_gacha_num", 8},
        {"video_ad_gacha_cooltime", 300},
        {"ad_consent_disable", false},
    };
    return defaults;
}

void FireBaseHelper::Activate(Value values) {
    _values = std::move(values);
    _isActivated = true;
}

const Value& FireBaseHelper::Find(std::string_view key) const {
    return _values.Has(key) ? _values[key] : DefaultConf()[key];
}

int64_t FireBaseHelper::GetIntValue(std::string_view key) const {
    const Value& value = Find(key);
    return value.IsText() ? VLString::Int64Value(value.Text()) : value.Integer(value.Bool());
}

bool FireBaseHelper::GetBooleanValue(std::string_view key) const {
    const Value& value = Find(key);
    return value.IsText() ? VLString::BoolValue(value.Text()) : value.Bool(value.Integer() != 0);
}

std::string FireBaseHelper::GetStringValue(std::string_view key) const {
    const Value& value = Find(key);
    if (value.IsBool()) return value.Bool() ? "True" : "False";
    return value.IsNumber() ? std::to_string(value.Integer()) : value.Text();
}

std::vector<int> FireBaseHelper::GetArrayValue(std::string_view key) const {
    const std::string text = GetStringValue(key);
    return text.empty() ? std::vector<int>() : VLString::IntList(text);
}
