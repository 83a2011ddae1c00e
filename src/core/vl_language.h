// The languages, and the texts of the one that the game shows.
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
VLLanguageType CurrentSystemLanguage();  // the device's; English for one that we don't know
VLLanguageType CurrentGameLanguage();    // until it is set: the device's if we have it, else English
// One that isn't supported is refused with a warning. A new one loads the texts again.
void SetGameLangauge(VLLanguageType language);
const std::vector<VLLanguageType>& SupportLanguages();
void SetSupportLanguages(std::vector<VLLanguageType> languages);
void SetDefaultSupportLanguages();
void AddSupportLanguage(VLLanguageType language);
bool IsSupportLanguage(VLLanguageType language);

}  // namespace VLLanguageManager

namespace VLLocalizedFile {

// "BubbleText/BubbleText.xml" in Korean is "BubbleText/BubbleText-Ko.xml".
std::string GetLocalizedFile(const std::string& file,
                             VLLanguageType language = VLLanguageManager::CurrentGameLanguage());

}  // namespace VLLocalizedFile

namespace VLLocalizedString {

constexpr const char* DefaultLocalizedFileName = "VLLocalizedText/VLLocalizedText.xml";

// The text of a key in the game's language, or in English where the whole file is missing; the key itself when there is
// none. A file is read when first asked for.
std::string Localized(const std::string& key, const std::string& file = DefaultLocalizedFileName);
// Of the default file, from any thread. It never loads: until the file is there, the answer is the key.
std::string GetStringThreadSafe(const std::string& key);
void LoadDefaultTextFile();  // ahead of its first use
void ClearCache();           // all files are read again

}  // namespace VLLocalizedString
