// The language of everything the player reads. Labels that show a key follow by themselves.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"

enum class VLLanguageType;

namespace I18N {

constexpr const char* GameTexts = "BubbleText/BubbleText.xml";

void ConnectLabels();  // in the device's language, until the saved one is known
void Init();           // the saved language
void SetLanguage(VLLanguageType language);
bool SetLanguage(const std::string& nameOrNumber);  // "French", "4". False, and nothing changes, for anything else
Listeners<VLLanguageType>& OnLanguageChanged();
Listeners<>& OnFontChanged();

// With the values in place of {0}, {1}. The key itself where there is no such text. Without a file: the framework's.
std::string GetValue(const std::string& key, const std::vector<std::string>& values = {},
                     const std::string& file = GameTexts);
inline bool IsValidKey(std::string_view key) {
    return key.starts_with('^');
}

// The key of the current language's font; engine/text/fonts.cpp says which files stand behind it.
std::string GetFontName();
std::string GetSdfFontAssetName();

}  // namespace I18N
