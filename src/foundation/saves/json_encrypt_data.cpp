#include "foundation/saves/json_encrypt_data.h"

#include <ranges>

#include "core/rc4.h"
#include "engine/base/log.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "engine/platform/settings.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/application_helper.h"

namespace {

constexpr size_t Main = 0, Backup = 1, OldMain = 2, OldBackup = 3, Copies = 4;

// Main file and backup, then the same in the folder of old installs. They are tried in this order.
std::string CopyPath(const std::string& key, size_t copy) {
    const bool old = copy == OldMain || copy == OldBackup;
    const std::string folder = old ? ApplicationHelper::PersistentDataPath() : ProgramFolders().documents;
    return folder + (copy == Main || copy == OldMain ? "/db." : "/dbbk.") + key;
}

std::string EncryptKey() {
    std::string key = ServiceSettings().Text("GameEncryptKey");
    if (key.empty()) LogError("Config/Services.json has no GameEncryptKey: nothing saved is read or written");
    return key;
}

}  // namespace

std::string JsonEncryptData::Encode() const {
    return PrintJson(Write());
}

JsonEncryptData::Decoded JsonEncryptData::Decode(std::string_view json, std::string* problem) {
    std::string error;
    const Value value = ParseJson(json, &error);
    const std::string field = error.empty() ? Read(value) : "";
    if (field == ".") error = "this is no record";  // the path of the record itself
    if (problem) *problem = error.empty() ? field : error;
    return !error.empty() ? Decoded::Unreadable : field.empty() ? Decoded::Whole : Decoded::Partly;
}

void JsonEncryptData::Save() const {
    const std::string key = EncryptKey();
    if (key.empty()) return;
    std::string bytes = Encode();
    VLEncryptRC4::Encrypt(bytes, key);
    SaveWriter().Write(CopyPath(GetKey(), Main), std::move(bytes));
}

bool JsonEncryptData::HasArchive() const {
    SaveWriter().Finish();
    for (size_t copy = 0; copy < Copies; copy++) {
        if (FileExists(CopyPath(GetKey(), copy))) return true;
    }
    return false;
}

bool JsonEncryptData::Load() {
    if (LoadCopies(Main, OldBackup, true)) return false;
    InitDefaultData();
    return true;
}

bool JsonEncryptData::LoadArchiveNew() {
    return LoadCopies(Main, Main, false);
}

bool JsonEncryptData::LoadBackupNew() {
    return LoadCopies(Backup, Backup, false);
}

// Tries the copies until one is intact, then applies the valid fields of newer, partly damaged copies over it.
bool JsonEncryptData::LoadCopies(size_t first, size_t last, bool makeBackup) {
    const std::string key = EncryptKey();
    if (key.empty()) return false;
    std::vector<std::string> partial;
    Decoded decoded = Decoded::Unreadable;
    for (size_t copy = first; copy <= last && decoded != Decoded::Whole; copy++) {
        const std::string path = CopyPath(GetKey(), copy);
        std::optional<std::string> bytes = ReadFile(path);
        if (!bytes && FileExists(path)) LogError("ReadFromFile : {}", path);
        if (!bytes || bytes->empty()) continue;

        std::string text = *bytes, problem;
        VLEncryptRC4::Decrypt(text, key);
        decoded = Decode(text, &problem);
        if (decoded == Decoded::Unreadable) {
            LogError("{} {} ({})", DecodeErrorPrefix(), problem, path);
            TAManager::ExceptionReport(
                {copy == OldBackup ? TAExceptionCode::BackupDamage : TAExceptionCode::ArchiveDamage});
        } else if (decoded == Decoded::Partly) {
            LogWarning("{}: the field {} has another type and comes from an older copy", path, problem);
            partial.push_back(std::move(text));
        } else if (makeBackup && (copy == Main || copy == OldMain)) {
            SaveWriter().Write(CopyPath(GetKey(), Backup), std::move(*bytes), "BackupNew: ");
        }
    }
    for (const std::string& text : partial | std::views::reverse) Decode(text);
    if (decoded != Decoded::Whole && partial.empty()) return false;
    DropExtremes();
    Validate();
    return true;
}
