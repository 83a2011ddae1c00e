#include "core/vl_language.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <pugixml.hpp>
#include <unordered_map>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "engine/base/log.h"
#include "engine/platform/files.h"

namespace {

using enum VLLanguageType;

struct Language {
    std::string_view name, code, device;  // `device`: what the system calls it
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
    const auto place = size_t(language);
    return Languages[place < std::size(Languages) ? place : 0];
}

bool HasWord(std::string_view words, std::string_view word) {
    const size_t place = words.find(word);
    return place != words.npos && (place == 0 || words[place - 1] == ' ') &&
           (place + word.size() == words.size() || words[place + word.size()] == ' ');
}

VLLanguageType FromDevice(std::string_view device) {  // "pt-BR", "zh-Hant-HK"
    const std::string_view code = device.substr(0, device.find('-'));
    if (code == "zh") {
        const bool simple = device.find("Hans") != device.npos || device.ends_with("-CN") || device.ends_with("-SG");
        return simple ? SimpleChinese : TraditionalChinese;
    }
    const auto found = std::ranges::find_if(Languages, [&](const Language& l) { return HasWord(l.device, code); });
    return code.empty() || found == std::end(Languages) ? English : VLLanguageType(found - Languages);
}

using Texts = std::unordered_map<std::string, std::string>;

void AddContent(const pugi::xml_node& node, std::string& text) {
    for (const pugi::xml_node& child : node) {
        text += child.value();
        AddContent(child, text);
    }
}

Texts ReadTexts(const std::string& file, const std::string& xml) {
    Texts texts;
    pugi::xml_document document;
    const pugi::xml_parse_result result =
        document.load_buffer(xml.data(), xml.size(), pugi::parse_default | pugi::parse_comments | pugi::parse_pi);
    if (!result) LogWarning("{} is damaged, its texts end at byte {}: {}", file, result.offset, result.description());
    for (const pugi::xml_node& entry : document.child("strings")) {
        if (entry.type() != pugi::node_element) break;  // translators' tools end the list with a comment
        const bool last = !result && !entry.next_sibling();
        if (last && xml.find("</" + std::string(entry.name()), size_t(entry.offset_debug())) == xml.npos) break;
        std::string text;
        AddContent(entry, text);
        const std::string key = entry.attribute("key").value();
        if (!key.empty() && !text.empty()) texts[key] = std::move(text);
    }
    return texts;
}

// In the game's language, or in English where there is no such file.
std::optional<Texts> LoadTexts(const std::string& file) {
    for (const VLLanguageType language : {VLLanguageManager::CurrentGameLanguage(), English}) {
        const std::string localized = VLLocalizedFile::GetLocalizedFile(file, language);
        if (const auto xml = ReadAsset(localized)) return ReadTexts(localized, *xml);
    }
    return {};
}

struct State : Singleton<State> {
    VLLanguageType game = None;
    std::vector<VLLanguageType> supported{
        English, SimpleChinese, TraditionalChinese, French,     Italian, German, Spanish,
        Russian, Korean,        Japanese,           Portuguese, Turkish, Thai,   Vietnamese};
    std::unordered_map<std::string, Texts> files;  // by base name
};

// None when the file can't be loaded; the next call tries again.
const Texts* FindTexts(const std::string& file) {
    auto& files = State::Instance().files;
    const auto known = files.find(file);
    if (known != files.end()) return &known->second;
    auto texts = LoadTexts(file);
    return texts ? &(files[file] = std::move(*texts)) : nullptr;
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

VLLanguageType VLLanguageManager::CurrentSystemLanguage() {
    return FromDevice(Platform().language);
}

VLLanguageType VLLanguageManager::CurrentGameLanguage() {
    VLLanguageType& game = State::Instance().game;
    if (game == None) game = IsSupportLanguage(CurrentSystemLanguage()) ? CurrentSystemLanguage() : English;
    return game;
}

void VLLanguageManager::SetGameLanguage(VLLanguageType language) {
    State& state = State::Instance();
    if (!IsSupportLanguage(language)) {
        LogWarning("Warning: setGameLanguage failed! Unsupport language! Add to support list first!!!!");
        return;
    }
    if (language == state.game) return;
    state.game = language;
    Texts old = std::move(state.files[VLLocalizedString::DefaultLocalizedFileName]);
    state.files.clear();
    if (!FindTexts(VLLocalizedString::DefaultLocalizedFileName) && !old.empty()) {
        state.files[VLLocalizedString::DefaultLocalizedFileName] = std::move(old);
    }
}

void VLLanguageManager::SetSupportLanguages(std::vector<VLLanguageType> languages) {
    State::Instance().supported = std::move(languages);
}
bool VLLanguageManager::IsSupportLanguage(VLLanguageType language) {
    return std::ranges::count(State::Instance().supported, language) > 0;
}

std::string VLLocalizedFile::GetLocalizedFile(const std::string& file, VLLanguageType language) {
    const std::string suffix = "-" + std::string(VLLanguage::GetCode(language));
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
    const Texts* texts = FindTexts(file.empty() ? DefaultLocalizedFileName : file);
    if (!texts) return key;
    const auto found = texts->find(key);
    return found == texts->end() ? key : found->second;
}

void VLLocalizedString::LoadDefaultTextFile() {
    FindTexts(DefaultLocalizedFileName);
}
