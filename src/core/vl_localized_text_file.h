// One localised XML string file. Lookups are thread-safe.
#pragma once
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

#include "core/vl_language.h"

class VLLocalizedTextFile {
public:
    static std::shared_ptr<VLLocalizedTextFile> Create(const std::string& fileName);  // null when it can't be loaded
    explicit VLLocalizedTextFile(std::string fileName) : FileName(std::move(fileName)) {}

    bool Load();  // falls back to English. On failure the entries stay unchanged
    void Parse(const std::string& xml);
    void AddString(const std::string& key, std::string text);
    std::string GetString(const std::string& key) const;  // the key itself when there is no such entry

    const std::string FileName;  // without a language's suffix
    VLLanguageType Language = VLLanguageManager::CurrentGameLanguage();

private:
    mutable std::mutex _textLock;
    std::unordered_map<std::string, std::string> _localizedStringCache;
};
