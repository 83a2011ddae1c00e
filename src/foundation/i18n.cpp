#include "foundation/i18n.h"

#include "core/vl_language.h"
#include "engine/text/fonts.h"
#include "engine/text/text.h"
#include "foundation/data_manager.h"
#include "foundation/setting_data.h"

namespace {

constexpr const char* GameTexts = "BubbleText/BubbleText.xml";

std::string Lookup(const std::string& key) {
    return VLLocalizedString::Localized(key, GameTexts);
}

}  // namespace

namespace I18N {

void Init() {
    SetLanguage(DataManager::Get<SettingData>().GetLanguage());
}

void SetLanguage(VLLanguageType language) {
    VLLanguageManager::SetGameLanguage(language);
    Fonts::SetLanguage(VLLanguage::GetCode(VLLanguageManager::CurrentGameLanguage()));
    SetWords(Lookup);
    OnLanguageChanged()(language);
}

Listeners<VLLanguageType>& OnLanguageChanged() {
    static Listeners<VLLanguageType> listeners;
    return listeners;
}

std::string GetValue(const std::string& key, const std::vector<std::string>& values) {
    std::string text = key.empty() ? "" : Lookup(key);
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; at++) text.replace(at, 2, "\n");
    for (size_t i = 0; i < values.size(); i++) {
        const std::string place = "{" + std::to_string(i) + "}";
        for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += values[i].size()) {
            text.replace(at, place.size(), values[i]);
        }
    }
    return text;
}

}  // namespace I18N
