#include "core/vl_language.h"

#include <algorithm>
#include <iterator>
#include <mutex>
#include <unordered_map>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "core/vl_localized_text_file.h"
#include "engine/base/log.h"

namespace {

using enum VLLanguageType;

struct Language {
    std::string_view name, code, device;  // `device`: the system's codes, separated by spaces
};
constexpr Language Languages[] = {
    {"None", "", ""},
    {"English", "En", "en"},
    {"SimpleChinese", "Zh", "zh"},
    {"TraditionalChinese", "Zht", ""},
    {"French", "Fr", "fr"},
    {"Italian", "It", "it"},
    {"German", "De", "de"},
    {"Spanish", "Es", "es"},
    {"Dutch", "Nl", "nl"},
    {"Russian", "Ru", "ru"},
    {"Korean", "Ko", "ko"},
    {"Japanese", "Ja", "ja"},
    {"Hungarian", "Hu", "hu"},
    {"Portuguese", "Pt", "pt"},
    {"Arabic", "Ar", "ar"},
    {"Norwegian", "No", "nb nn no"},
    {"Polish", "Pl", "pl"},
    {"Turkish", "Tr", "tr"},
    {"Ukrainian", "Uk", "uk"},
    {"Romanian", "Ro", "ro"},
    {"Bulgarian", "Bg", "bg"},
    {"Thai", "Th", "th"},
    {"Vietnamese", "Vi", "vi"},
    {"Indonesian", "Id", "id in"},
    {"Hindi", "Hi", "hi"},
    {"Filipino", "Fil", "fil"},
};

const Language& Find(VLLanguageType language) {
    const auto index = size_t(language);
    return Languages[index < std::size(Languages) ? index : 0];
}

bool HasWord(std::string_view words, std::string_view word) {
    const size_t index = words.find(word);
    return index != words.npos && (index == 0 || words[index - 1] == ' ') &&
           (index + word.size() == words.size() || words[index + word.size()] == ' ');
}

constexpr VLLanguageType DefaultLanguages[] = {
    English, SimpleChinese, TraditionalChinese, French,     Italian, German, Spanish,
    Russian, Korean,        Japanese,           Portuguese, Turkish, Thai,   Vietnamese};

struct State : Singleton<State> {
    VLLanguageType game = None;
    std::vector<VLLanguageType> supported{std::begin(DefaultLanguages), std::end(DefaultLanguages)};
    std::mutex guard;  // of the default texts, which other threads read
    std::shared_ptr<VLLocalizedTextFile> defaultTextFile;
    std::unordered_map<std::string, std::shared_ptr<VLLocalizedTextFile>> cacheTexts;
};

std::shared_ptr<VLLocalizedTextFile> DefaultTextFile() {
    State& state = State::Instance();
    const std::lock_guard lock(state.guard);
    return state.defaultTextFile;
}

}  // namespace

std::string_view VLLanguage::GetCode(VLLanguageType language) {
    return Find(language).code;
}
std::string_view VLLanguage::GetName(VLLanguageType language) {
    return Find(language).name;
}
VLLanguageType VLLanguage::FromName(std::string_view name) {
    const auto found = std::ranges::find(Languages, name, &Language::name);
    return found == std::end(Languages) ? None : VLLanguageType(found - Languages);
}

VLLanguageType VLLanguageManager::GetLanguageFromEngineLanguage(std::string_view device) {
    const std::string_view code = device.substr(0, device.find('-'));
    if (code == "zh") {
        if (device.find("Hant") != device.npos) return TraditionalChinese;  // the script outranks the region
        const bool simple = device.find("Hans") != device.npos || device.ends_with("-CN") || device.ends_with("-SG");
        return simple ? SimpleChinese : TraditionalChinese;
    }
    const auto found = std::ranges::find_if(Languages, [&](const Language& l) { return HasWord(l.device, code); });
    return code.empty() || found == std::end(Languages) ? English : VLLanguageType(found - Languages);
}

VLLanguageType VLLanguageManager::CurrentSystemLanguage() {
    return GetLanguageFromEngineLanguage(Platform().language);
}

VLLanguageType VLLanguageManager::CurrentGameLanguage() {
    VLLanguageType& game = State::Instance().game;
    if (game == None) game = IsSupportLanguage(CurrentSystemLanguage()) ? CurrentSystemLanguage() : English;
    return game;
}

void VLLanguageManager::SetGameLangauge(VLLanguageType language) {
    State& state = State::Instance();
    if (!IsSupportLanguage(language)) {
        LogWarning("Warning: setGameLanguage failed! Unsupport language! Add to support list first!!!!");
        return;
    }
    if (language == state.game) return;
    state.game = language;
    VLLocalizedString::ClearCache();
}

const std::vector<VLLanguageType>& VLLanguageManager::SupportLanguages() {
    return State::Instance().supported;
}
void VLLanguageManager::SetDefaultSupportLanguages() {
    SetSupportLanguages({std::begin(DefaultLanguages), std::end(DefaultLanguages)});
}
void VLLanguageManager::AddSupportLanguage(VLLanguageType language) {
    if (language != None && !IsSupportLanguage(language)) State::Instance().supported.push_back(language);
}
void VLLanguageManager::SetSupportLanguages(std::vector<VLLanguageType> languages) {
    State::Instance().supported = std::move(languages);
}
bool VLLanguageManager::IsSupportLanguage(VLLanguageType language) {
    return std::ranges::count(State::Instance().supported, language) > 0;
}

std::string VLLocalizedFile::GetSuffix(VLLanguageType language) {
    return "-" + std::string(VLLanguage::GetCode(language));
}

std::string VLLocalizedFile::GetLocalizedFile(const std::string& file, VLLanguageType language) {
    const std::string suffix = GetSuffix(language);
    if (file.find(suffix) != file.npos) return file;
    size_t dot = file.rfind('.');
    if (dot == file.npos) return file + suffix;
    // "ui.plist.gz" has two extensions.
    for (const char* packed : {".gz", ".GZ", ".ccz", ".CCZ"}) {
        const size_t inner = dot ? file.rfind('.', dot - 1) : file.npos;
        if (file.substr(dot) == packed && inner != file.npos) {
            dot = inner;
            break;
        }
    }
    return file.substr(0, dot) + suffix + file.substr(dot);
}

std::string VLLocalizedString::Localized(const std::string& key, const std::string& file) {
    if (key.empty()) return "";
    if (file.empty() || file == DefaultLocalizedFileName) {
        LoadDefaultTextFile();
        return GetStringThreadSafe(key);
    }
    std::shared_ptr<VLLocalizedTextFile>& texts = State::Instance().cacheTexts[file];
    if (!texts) texts = VLLocalizedTextFile::Create(file);
    return texts ? texts->GetString(key) : key;
}

std::string VLLocalizedString::GetStringThreadSafe(const std::string& key) {
    const auto texts = DefaultTextFile();
    return texts ? texts->GetString(key) : key;
}

void VLLocalizedString::LoadDefaultTextFile() {
    if (DefaultTextFile()) return;
    auto texts = VLLocalizedTextFile::Create(DefaultLocalizedFileName);
    State& state = State::Instance();
    const std::lock_guard lock(state.guard);
    state.defaultTextFile = std::move(texts);
}

void VLLocalizedString::ClearCache() {
    if (const auto texts = DefaultTextFile()) texts->Load();
    LoadDefaultTextFile();
    State::Instance().cacheTexts.clear();
}
