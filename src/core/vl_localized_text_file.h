// One XML string file in the game's language. Lookups are safe from any thread.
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

    bool Load();  // in English where the language has no file. False leaves the entries as they were
    void Parse(const std::string& xml);
    void AddString(const std::string& key, std::string text);
    std::string GetString(const std::string& key) const;  // the key itself when there is no such entry

    const std::string FileName;  // without a language's suffix
    VLLanguageType Language = VLLanguageManager::CurrentGameLanguage();

private:
    mutable std::mutex _textLock;
    std::unordered_map<std::string, std::string> _localizedStringCache;
};
