#include "foundation/json_encrypt_data.h"

#include <array>

#include "core/rc4.h"
#include "engine/base/log.h"
#include "engine/platform/file_writer.h"
#include "engine/platform/files.h"
#include "engine/platform/settings.h"
#include "foundation/application_helper.h"
#include "foundation/ta_manager.h"

namespace {

constexpr size_t Main = 0, Backup = 1, OldMain = 2, OldBackup = 3, Copies = 4;
constexpr const char* Unreadable = ".";  // as ReadRecord says it

// The four copies in the order in which they are tried. Old installs saved in another folder.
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

std::string JsonEncryptData::Decode(std::string_view json) {
    std::string error;
    const Value value = ParseJson(json, &error);
    return error.empty() ? Read(value) : error;
}

void JsonEncryptData::Save() const {
    const std::string key = EncryptKey();
    if (key.empty()) return;
    std::string bytes = Encode();
    VLEncryptRC4(bytes, key);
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
    const std::string key = EncryptKey();
    if (!key.empty() && LoadFrom(Main, key)) return false;
    InitDefaultData();
    return true;
}

bool JsonEncryptData::LoadFrom(size_t copy, const std::string& key) {
    for (; copy < Copies; copy++) {
        const std::string path = CopyPath(GetKey(), copy);
        auto bytes = ReadFile(path);
        if (!bytes && FileExists(path)) LogError("ReadFromFile : {}", path);
        if (!bytes || bytes->empty()) continue;

        std::string text = *bytes, error;
        VLEncryptRC4(text, key);
        const Value value = ParseJson(text, &error);
        const std::string wrong = error.empty() ? Read(value) : Unreadable;
        if (wrong == Unreadable) {
            LogError("json.decode error {}: {}", path, error.empty() ? "this is no record" : error);
            TAManager::ExceptionReport(
                {copy == OldBackup ? TAExceptionCode::BackupDamage : TAExceptionCode::ArchiveDamage});
            continue;
        }
        if (!wrong.empty()) {
            LogWarning("{}: the field {} has another type and comes from an older copy", path, wrong);
            if (LoadFrom(copy + 1, key)) Read(value);
        } else if (copy == Main || copy == OldMain) {
            SaveWriter().Write(CopyPath(GetKey(), Backup), std::move(*bytes));
        }
        return true;
    }
    return false;
}
