// Localisation: the supported languages, the current one, and text lookup by key.
#pragma once
#include <string>
#include <string_view>
#include <vector>

enum class VLLanguageType {  // saved settings hold these numbers
    None,
    English,
    SimpleChinese,
    TraditionalChinese,
    French,
    Italian,
    German,
    Spanish,
    Dutch,
    Russian,
    Korean,
    Japanese,
    Hungarian,
    Portuguese,
    Arabic,
    Norwegian,
    Polish,
    Turkish,
    Ukrainian,
    Romanian,
    Bulgarian,
    Thai,
    Vietnamese,
    Indonesian,
    Hindi,
    Filipino
};

namespace VLLanguage {

std::string_view GetCode(VLLanguageType language);  // "En", "Zht"; "" for None
std::string_view GetName(VLLanguageType language);  // "English"
VLLanguageType FromName(std::string_view name);     // None for an unknown one

}  // namespace VLLanguage

namespace VLLanguageManager {

VLLanguageType GetLanguageFromEngineLanguage(std::string_view device);  // "pt-BR", "zh-Hant-HK"
VLLanguageType CurrentSystemLanguage();                                 // English if the device's language is unknown
VLLanguageType CurrentGameLanguage();  // until set: the device's if supported, else English
// An unsupported language is refused with a warning. A change reloads the texts.
void SetGameLangauge(VLLanguageType language);
void SetSupportLanguages(std::vector<VLLanguageType> languages);
bool IsSupportLanguage(VLLanguageType language);

// Not called by the game
const std::vector<VLLanguageType>& SupportLanguages();
void SetDefaultSupportLanguages();
void AddSupportLanguage(VLLanguageType language);

}  // namespace VLLanguageManager

namespace VLLocalizedFile {

std::string GetSuffix(VLLanguageType language);  // "-Ko"
// "BubbleText/BubbleText.xml" in Korean is "BubbleText/BubbleText-Ko.xml".
std::string GetLocalizedFile(const std::string& file,
                             VLLanguageType language = VLLanguageManager::CurrentGameLanguage());

}  // namespace VLLocalizedFile

namespace VLLocalizedString {

constexpr const char* DefaultLocalizedFileName = "VLLocalizedText/VLLocalizedText.xml";

// Returns the text in the current language, or in English if that language has no file. An unknown key returns itself.
// Files are loaded on first use.
std::string Localized(const std::string& key, const std::string& file = DefaultLocalizedFileName);
// Thread-safe lookup in the default file. It never loads: until the file is loaded, it returns the key.
std::string GetStringThreadSafe(const std::string& key);
void LoadDefaultTextFile();  // preloads it
void ClearCache();           // all files will be reloaded

}  // namespace VLLocalizedString
