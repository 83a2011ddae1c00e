// Language selection popup. A tap switches the language immediately.
#include "assets/dynamic_image.h"
#include "core/game_theme.h"
#include "core/vl_language.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/i18n.h"
#include "foundation/saves/setting_data.h"
#include "ui/popups/base_view.h"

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

    void OnCreate() override { node->Get<Button>()->onClick.Add({this, &LanguageItemView::OnClick}); }
    void OnEnable() override {
        I18N::OnLanguageChanged().Add({this, &LanguageItemView::UpdateStatus});
        UpdateStatus(Setting().GetLanguage());
    }
    void OnDisable() override {
        I18N::OnLanguageChanged().Remove({this, &LanguageItemView::UpdateStatus});
        _sprite.reset();
    }
    // Not called by the game. The outline and its drop shadow belong to the text style, so the colour is pinned before
    // the style changes.
    void ShowShadow(bool on) {
        Text& label = *_default->Get<Text>();
        label.fields.color = label.GetColor();
        label.fields.style = on ? TextStyle::Pop : TextStyle::Ink;
    }

private:
    void UpdateStatus(VLLanguageType language) {
        const bool chosen = language == VLLanguage::FromName(fields.lang);
        _tick->SetOn(chosen);
        _select->SetOn(chosen);
        _default->SetOn(!chosen);
        _sprite.reset();
        _sprite.emplace(chosen ? fields.selectAsset : fields.defaultAsset, "", DynamicAtlasMgr::Instance().ViewAtlas(),
                        _image.Get());
    }
    void OnClick() {
        const VLLanguageType language = VLLanguage::FromName(fields.lang);
        SettingData& settings = Setting();
        if (language == settings.GetLanguage()) return;
        settings.SetLanguage(language);
        I18N::SetLanguage(language);
    }

    std::optional<DynamicImageSprite> _sprite;
    Part<Image> _image{this, ""};
    Part<Node> _tick{this, "Tick"}, _default{this, "Default"}, _select{this, "Select"};
};

const Registered<LanguageView> LanguageViewClass("LanguageView");
const Registered<LanguageItemView> LanguageItemViewClass("LanguageItemView");

}  // namespace
