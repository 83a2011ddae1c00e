#include "core/vl_localized_text_file.h"

#include <pugixml.hpp>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

void AddInnerText(const pugi::xml_node& node, std::string& text) {
    for (const pugi::xml_node& child : node) {
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata) text += child.value();
        AddInnerText(child, text);
    }
}

}  // namespace

std::shared_ptr<VLLocalizedTextFile> VLLocalizedTextFile::Create(const std::string& fileName) {
    auto file = std::make_shared<VLLocalizedTextFile>(fileName);
    return file->Load() ? file : nullptr;
}

bool VLLocalizedTextFile::Load() {
    Language = VLLanguageManager::CurrentGameLanguage();
    std::optional<std::string> xml = ReadAsset(VLLocalizedFile::GetLocalizedFile(FileName, Language));
    if (!xml) xml = ReadAsset(VLLocalizedFile::GetLocalizedFile(FileName, VLLanguageType::English));
    if (xml) Parse(*xml);
    return xml.has_value();
}

void VLLocalizedTextFile::Parse(const std::string& xml) {
    if (xml.empty()) return;
    {
        const std::lock_guard lock(_textLock);
        _localizedStringCache.clear();
    }
    pugi::xml_document document;
    const pugi::xml_parse_result result =
        document.load_buffer(xml.data(), xml.size(), pugi::parse_default | pugi::parse_comments | pugi::parse_pi);
    if (!result) {
        LogWarning("{} is damaged, its texts end at byte {}: {}", VLLocalizedFile::GetLocalizedFile(FileName, Language),
                   result.offset, result.description());
    }
    for (const pugi::xml_node& entry : document.child("strings")) {
        if (entry.type() != pugi::node_element) break;  // translators' tools end the list with a comment
        const bool mayBeCut = !result && !entry.next_sibling();
        if (mayBeCut && xml.find("</" + std::string(entry.name()), size_t(entry.offset_debug())) == xml.npos) break;
        std::string text;
        AddInnerText(entry, text);
        AddString(entry.attribute("key").value(), std::move(text));
    }
}

void VLLocalizedTextFile::AddString(const std::string& key, std::string text) {
    const std::lock_guard lock(_textLock);
    if (!key.empty() && !text.empty()) _localizedStringCache[key] = std::move(text);
}

std::string VLLocalizedTextFile::GetString(const std::string& key) const {
    const std::lock_guard lock(_textLock);
    const auto found = _localizedStringCache.find(key);
    return found == _localizedStringCache.end() ? key : found->second;
}
