/*
 * Reads and parses each template file once and keeps the result, even for a missing file. The
 * mutex covers only the lookup of an entry; reading runs under the entry's own once flag, so
 * different files can load in parallel while requests for the same one wait. Entries are not
 * removed.
 */
#include "engine/assets/template_files.h"

#include <map>
#include <mutex>
#include <optional>

#include "engine/io/files.h"

namespace {

struct Entry : TemplateFile {
    std::once_flag once;
};

struct Files {
    std::mutex guard;
    std::map<std::string, std::shared_ptr<Entry>> known;
    static Files& Get() {
        static Files files;
        return files;
    }
};

// The flag is true for the first request of this key.
std::pair<std::shared_ptr<Entry>, bool> Find(const std::string& key) {
    Files& files = Files::Get();
    const std::lock_guard lock(files.guard);
    std::shared_ptr<Entry>& entry = files.known[key];
    const bool isNew = !entry;
    if (isNew) entry = std::make_shared<Entry>();
    return {entry, isNew};
}

void ReadEntry(const std::string& key, Entry& entry) {
    std::optional<std::string> text = ReadAsset("views/" + key + ".json");
    if (!text) text = ReadAsset("views/effects/" + key + ".json");
    entry.exists = text.has_value();
    if (text) entry.tree = ParseJson(*text, &entry.error);
}

void ReadUsed(const Value& node) {
    if (node["use"].IsText()) ReadTemplateFiles(node["use"].Text());
    for (const Value& child : node["children"].Items()) ReadUsed(child);
    for (const auto& [path, change] : node["set"].Members()) ReadUsed(change);
}

}  // namespace

std::shared_ptr<const TemplateFile> ReadTemplateFile(const std::string& key) {
    const std::shared_ptr<Entry> entry = Find(key).first;
    std::call_once(entry->once, ReadEntry, key, std::ref(*entry));
    return entry;
}

// Only the first request for a key walks the files it uses, which ends the recursion when
// templates use each other. The walk comes after call_once, since a cycle inside it would wait for
// itself.
void ReadTemplateFiles(const std::string& key) {
    const auto [entry, isNew] = Find(key);
    std::call_once(entry->once, ReadEntry, key, std::ref(*entry));
    if (isNew) ReadUsed(entry->tree);
}
