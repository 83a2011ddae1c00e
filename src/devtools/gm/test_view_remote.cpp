// The remote values. What is typed holds on this device.
#include "core/log_help.h"
#include "core/vl_string.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/input.h"
#include "foundation/fire_base_helper.h"
#include "services/local/local_sdks.h"
#include "ui/base_view.h"

namespace {

enum class Kind { Number, Boolean, Array, String };

constexpr struct {
    const char* key;
    Kind kind;
    const char* label = nullptr;
} Rows[] = {{"video_ad_free_lives", Kind::Number},
            {"video_ad_free_booster", Kind::Number},
            {"video_ad_lucky_spin", Kind::Number},
            {"video_ad_store_coin", Kind::Number},
            {"video_ad_play_on", Kind::Number},
            {"video_ad_play_on_more", Kind::Number},
            {"video_ad_play_on_num", Kind::Number},
            {"video_ad_magichat_start_num", Kind::Number},
            {"video_ad_double_coins_num", Kind::Number},
            {"video_ad_turntable_cooltime", Kind::Number},
            {"video_ad_gacha_num", Kind::Number},
            {"video_ad_gacha_cooltime", Kind::Number},
            {"video_ad_free_skillpower", Kind::Number},
            {"gameinfo_praise_build", Kind::Number},
            {"ad_mediation", Kind::Number},
            {"ad_mediation_fill", Kind::Number, "广告填充类型:"},
            {"ad_anr_cool_hours", Kind::Number},
            {"ad_consent_disable", Kind::Boolean, "欧盟合规禁用:"},
            {"interstitial_ad_levels", Kind::Array},
            {"interstitial_ad_fail_value", Kind::Array},
            {"interstitial_ad_win_value", Kind::Array},
            {"gameinfo_praise_levels", Kind::Array},
            {"appinfo_lastest_version", Kind::String},
            {"gameinfo_slow_start_range", Kind::String, "慢启动区间:"}};

std::string ValueOf(const char* key, Kind kind) {
    const FireBaseHelper& values = FireBaseHelper::Instance();
    switch (kind) {
        case Kind::Number:
            return values.GetIntValue(key) < 0 ? "Error!" : std::to_string(values.GetIntValue(key));
        case Kind::Boolean:
            return values.GetBooleanValue(key) ? "1" : "0";
        case Kind::Array:
            return values.GetArrayValue(key).empty() ? "Error!" : values.GetStringValue(key);
        default:
            return values.GetStringValue(key);
    }
}

class TestViewRemote final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        _title->SetText(FireBaseHelper::Instance().IsActivated() ? "Online" : "Offline");
        for (const auto& [key, kind, label] : Rows) {
            const Ref<Node> line = _line->Copy(_line->Parent());
            line->SetOn(true);
            line->Find("Label")->Get<Text>()->SetText(label ? label : key);
            const Ref<Input> input = line->Find("Input")->Get<Input>();
            input->node->SetName(key);
            input->onEndEdit.Add(
                {this, [key = key, kind = kind](const std::string& text) { Change(key, kind, text); }});
        }
        _clear->onClick.Add({this, [this] {
                                 SetRemoteValues({});
                                 ShowValues();
                             }});
        ShowValues();
    }

private:
    static void Change(const char* key, Kind kind, const std::string& text) {
        LogHelp::LogDebug(LogLabel::System, "key: {}  arg: {}", key, text);
        const bool isNumber = kind == Kind::Number || kind == Kind::Boolean;
        SetRemoteValue(key, isNumber ? Value(VLString::IntValue(text)) : Value(text));
    }

    void ShowValues() {
        for (const auto& [key, kind, label] : Rows) {
            _line->Parent()->FindBelow(key)->Get<Input>()->SetWords(ValueOf(key, kind));
        }
    }

    Part<Text> _title{this, "Title"};
    Part<Node> _line{this, "Scroll View/Viewport/Content/Line"};
    Part<Button> _clear{this, "Clear"};
};
const Registered<TestViewRemote> TestViewRemoteClass("TestViewRemote");

}  // namespace
