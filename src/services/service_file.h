// Small records of the services: plain JSON in the folder of the saved files, without a key.
#pragma once
#include "core/keyed_archiver.h"
#include "engine/platform/file_writer.h"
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

// Costs the frame next to nothing, as saved records.
template <class T>
void WriteServiceFile(const std::string& name, const T& record) {
    VLEncoder coder;
    record.EncodeWithCoder(coder);
    SaveWriter().Write(ProgramFolders().documents + name, VLKeyedArchiver::Archive(coder.EncodeDic()));
}
