// Popup that lists the remote configuration. Edited values only go to the stored settings, so the game ignores them.
#include <variant>

#include "core/log_help.h"
#include "core/vl_string.h"
#include "engine/data/value.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/text_input.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/remote_config/remote_keys.h"
#include "ui/popups/base_view.h"

namespace {

FireBaseHelper& Remote() {
    return FireBaseHelper::Instance();
}

// What a row shows: a number, or a text.
using ShownValue = std::variant<int64_t, std::string>;

ShownValue CheckIntValue(const char* key) {
    const int64_t value = Remote().GetIntValue(key);
    return value < 0 ? ShownValue("Error!") : ShownValue(value);
}
ShownValue CheckBooleanValue(const char* key) {
    return int64_t(Remote().GetBooleanValue(key));
}
ShownValue CheckArrayValue(const char* key) {
    return Remote().GetArrayValue(key).empty() ? "Error!" : Remote().GetStringValue(key);
}
ShownValue CheckStringValue(const char* key) {
    return Remote().GetStringValue(key);
}

constexpr struct {
    const char* key;
    ShownValue (*check)(const char* key);
    const char* label = nullptr;
} Rows[] = {{RemoteVideoAdsKey::FreeLives, CheckIntValue},
            {RemoteVideoAdsKey::FreeBooster, CheckIntValue},
            {RemoteVideoAdsKey::LuckySpin, CheckIntValue},
            {RemoteVideoAdsKey::StoreCoin, CheckIntValue},
            {RemoteVideoAdsKey::PlayOn, CheckIntValue},
            {RemoteVideoAdsKey::PlayOnMoreNum, CheckIntValue},
            {RemoteVideoAdsKey::PlayOnAdsNum, CheckIntValue},
            {RemoteVideoAdsKey::StartMagicAdsNum, CheckIntValue},
            {RemoteVideoAdsKey::DoubleCoinsAdsNum, CheckIntValue},
            {RemoteVideoAdsKey::TurnTableCoolTime, CheckIntValue},
            {RemoteVideoAdsKey::GachaAdsNum, CheckIntValue},
            {RemoteVideoAdsKey::GachaCoolTime, CheckIntValue},
            {RemoteVideoAdsKey::FreeSkillPowerAds, CheckIntValue},
            {RemoteGameInfo::PraiseBuild, CheckIntValue},
            {FirebaseConstant::kConfigKeyAdMediation, CheckIntValue},
            {FirebaseConstant::kConfigKeyAdMediationFill, CheckIntValue, "广告填充类型:"},
            {FirebaseConstant::kConfigKeyAdANRUserCoolTime, CheckIntValue},
            {FirebaseConstant::kConfigKeyAdConsentDisable, CheckBooleanValue, "欧盟合规禁用:"},
            {RemoteInterstitialKey::Levels, CheckArrayValue},
            {RemoteInterstitialKey::FailValue, CheckArrayValue},
            {RemoteInterstitialKey::WinValue, CheckArrayValue},
            {RemoteGameInfo::PraiseLevels, CheckArrayValue},
            {RemoteAppInfo::LastestVersion, CheckStringValue},
            {RemoteGameInfo::SlowStartRange, CheckStringValue, "慢启动区间:"}};

class TestViewRemote final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        UpdateTitle();
        _clear->onClick.Add({this, &TestViewRemote::OnClearClicked});
    }

private:
    void UpdateTitle() {
        const bool isOnline =
            Remote().IsActivated() && Remote().Service().LastFetchStatus() == RemoteConfigService::FetchStatus::Success;
        _title->SetText(isOnline ? "Online" : "Offline");
        UpdateContent();
    }

    void UpdateContent() {
        for (const auto& [key, check, label] : Rows) SetLineInfo(NewLine(), key, check(key), label);
    }

    Ref<Node> NewLine() {
        const Ref<Node> line = _line->Copy(_line->Parent());
        line->SetOn(true);
        return line;
    }

    void SetLineInfo(Ref<Node> line, const char* key, const ShownValue& value, const char* desc) {
        line->Find("Label")->Get<Text>()->SetText(desc ? desc : key);
        const Ref<TextInput> input = line->Find("Input")->Get<TextInput>();
        const bool isNumber = std::holds_alternative<int64_t>(value);
        input->node->SetName(key);
        input->SetWords(isNumber ? std::to_string(std::get<int64_t>(value)) : std::get<std::string>(value));
        const auto store = [key, isNumber](const std::string& text) {
            LogHelp::LogDebug(LogLabel::Editor, "key: {}  arg {} :{}", key, isNumber ? "long" : "string", text);
            StoredSettings().Set(key, isNumber ? Value(VLString::IntValue(text)) : Value(text));
        };
        input->onEndEdit.Add({this, store});
    }

    void OnClearClicked() {
        for (const auto& [key, value] : FireBaseHelper::DefaultConf().Members()) StoredSettings().Delete(key);
    }

    Part<Text> _title{this, "Title"};
    Part<Node> _line{this, "Scroll View/Viewport/Content/Line"};
    Part<Button> _clear{this, "Clear"};
};
const Registered<TestViewRemote> TestViewRemoteClass("TestViewRemote");

}  // namespace
