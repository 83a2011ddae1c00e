#include "foundation/application_helper.h"

#include "engine/platform/files.h"
#include "engine/platform/settings.h"

std::string ApplicationHelper::PersistentDataPath() {
    constexpr const char* Key = "vl:persistent";
    std::string path = StoredSettings().Text(Key);
    if (path.empty()) {
        path = ProgramFolders().persistent;
        StoredSettings().Set(Key, path);
        StoredSettings().Flush();
    }
    return path;
}
