// Localisation (i18n): switches the language and looks up texts. Labels that show a key update automatically.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"

enum class VLLanguageType;

namespace I18N {

constexpr const char* GameTexts = "BubbleText/BubbleText.xml";

void ConnectLabels();  // uses the device's language until Init
void Init();           // applies the saved language
void SetLanguage(VLLanguageType language);
bool SetLanguage(const std::string& nameOrNumber);  // "French", "4". False, and nothing changes, for anything else
Listeners<VLLanguageType>& OnLanguageChanged();
Listeners<>& OnFontChanged();

// Replaces {0}, {1} with `values`. An unknown key returns itself. An empty `file` selects the framework's texts.
std::string GetValue(const std::string& key, const std::vector<std::string>& values = {},
                     const std::string& file = GameTexts);

// The font key of the current language. The font files are listed in core/game_theme.h.
std::string GetFontName();

// Not called by the game
inline bool IsValidKey(std::string_view key) {
    return key.starts_with('^');
}
std::string GetSdfFontAssetName();

}  // namespace I18N
