#include "foundation/i18n.h"

#include "core/log_help.h"
#include "core/singleton.h"
#include "core/vl_language.h"
#include "core/vl_string.h"
#include "engine/text/fonts.h"
#include "engine/text/text.h"
#include "foundation/saves/setting_data.h"

namespace {

struct FontKeys {
    VLLanguageType language;
    const char *plain, *distanceField;
};
constexpr FontKeys LanguageFonts[] = {
    {VLLanguageType::None, "PoetsenOne", "PoetsenOne-SDF"},  // all others
    {VLLanguageType::SimpleChinese, "SourceHanSansCN-Bold", "SourceHanSansCN-SDF"},
    {VLLanguageType::TraditionalChinese, "GenJyuuGothic-Bold-Zht", "GenJyuuGothic-Bold-Zht-SDF"},
    {VLLanguageType::Korean, "SourceHanSansKR-Bold", "SourceHanSansKR-SDF"},
    {VLLanguageType::Japanese, "GenJyuuGothic-Bold-Ja", "GenJyuuGothic-Bold-Ja-SDF"},
    {VLLanguageType::Thai, "Itim-Regular", "Itim-Regular-SDF"},
    {VLLanguageType::Vietnamese, "GenJyuuGothic-Bold-Vi", "GenJyuuGothic-Bold-Vi-SDF"},
};

const FontKeys& CurrentFont() {
    const auto found = std::ranges::find(LanguageFonts, VLLanguageManager::CurrentGameLanguage(), &FontKeys::language);
    return found == std::end(LanguageFonts) ? LanguageFonts[0] : *found;
}

struct State : Singleton<State> {
    std::string curFontName;
    Listeners<VLLanguageType> languageChanged;
    Listeners<> fontChanged;
};

void Apply(VLLanguageType language) {
    VLLanguageManager::SetGameLangauge(language);
    Fonts::SetLanguage(VLLanguage::GetCode(VLLanguageManager::CurrentGameLanguage()));
    I18N::ConnectLabels();
}

}  // namespace

namespace I18N {

void ConnectLabels() {
    SetTranslator([](const std::string& key, const std::string& file) {
        return VLLocalizedString::Localized(key, file.empty() ? GameTexts : file);
    });
}

void Init() {
    Apply(Setting().GetLanguage());
    State::Instance().curFontName = GetFontName();
}

void SetLanguage(VLLanguageType language) {
    Apply(language);
    OnLanguageChanged()(language);
    if (std::exchange(State::Instance().curFontName, GetFontName()) == GetFontName()) return;
    LogHelp::LogDebug(LogLabel::System, "LoadFont WaitForCompletion{}", GetFontName());
    OnFontChanged()();
}

bool SetLanguage(const std::string& nameOrNumber) {
    const std::optional<int64_t> number = VLString::ParseInteger(nameOrNumber);
    const VLLanguageType language = number ? VLLanguageType(*number) : VLLanguage::FromName(nameOrNumber);
    if (VLLanguage::GetCode(language).empty()) {
        LogError("there is no language \"{}\"", nameOrNumber);
        return false;
    }
    SetLanguage(language);
    return true;
}

Listeners<VLLanguageType>& OnLanguageChanged() {
    return State::Instance().languageChanged;
}

Listeners<>& OnFontChanged() {
    return State::Instance().fontChanged;
}

std::string GetValue(const std::string& key, const std::vector<std::string>& values, const std::string& file) {
    return FormatText(VLLocalizedString::Localized(key, file), values);
}

std::string GetFontName() {
    return CurrentFont().plain;
}

std::string GetSdfFontAssetName() {
    return CurrentFont().distanceField;
}

}  // namespace I18N
