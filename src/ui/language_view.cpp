// The languages; a press changes everything at once.
#include "core/event_bus.h"
#include "core/vl_language.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "foundation/data_manager.h"
#include "foundation/i18n.h"
#include "foundation/setting_data.h"
#include "ui/base_view.h"

namespace {

class LanguageView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
};

class LanguageItemView final : public Component {
public:
    struct Fields {
        std::string lang;  // "English"
        std::string defaultAsset, selectAsset;
    } fields;

    void OnCreate() override {
        node->Get<Button>()->onClick.Add({this, &LanguageItemView::OnClick});
        I18N::OnLanguageChanged().Add({this, &LanguageItemView::UpdateStatus});
        UpdateStatus(DataManager::Get<SettingData>().GetLanguage());
    }

private:
    void UpdateStatus(VLLanguageType language) {
        const bool chosen = language == VLLanguage::FromName(fields.lang);
        _tick->SetOn(chosen);
        _select->SetOn(chosen);
        _default->SetOn(!chosen);
        _image->SetPicture(chosen ? fields.selectAsset : fields.defaultAsset);
    }
    void OnClick() {
        const VLLanguageType language = VLLanguage::FromName(fields.lang);
        SettingData& settings = DataManager::Get<SettingData>();
        if (language == settings.GetLanguage()) return;
        settings.SetLanguage(language);
        I18N::SetLanguage(language);
    }

    Part<Image> _image{this, ""};
    Part<Node> _tick{this, "Tick"}, _default{this, "Default"}, _select{this, "Select"};
};

const Registered<LanguageView> LanguageViewClass("LanguageView");
const Registered<LanguageItemView> LanguageItemViewClass("LanguageItemView");

}  // namespace
