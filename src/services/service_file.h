// Small records of the services: plain JSON in the folder of the saved files, without a key.
#pragma once
#include "core/keyed_archiver.h"
#include "engine/base/log.h"
#include "engine/platform/files.h"
#include "foundation/application_helper.h"

// Old installs kept them elsewhere; what can't be read begins anew.
template <class T>
T ReadServiceFile(const std::string& name) {
    for (const std::string& folder : {ProgramFolders().documents, ApplicationHelper::PersistentDataPath()}) {
        if (const std::optional<T> found = VLKeyedArchiver::UnarchiveObjectWithFile<T>(folder + name)) return *found;
    }
    return T();
}

template <class T>
void WriteServiceFile(const std::string& name, const T& record) {
    if (!VLKeyedArchiver::ArchiveObjectToFile(record, ProgramFolders().documents + name)) {
        LogWarning("{} could not be written", name);
    }
}
