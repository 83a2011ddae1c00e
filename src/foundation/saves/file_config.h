// Paths and I/O of the ad and analytics data files, which are unencrypted keyed archives.
#pragma once
#include "core/keyed_archiver.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "foundation/application_helper.h"

struct FileConfigNew {
    static std::string AdDataFile() { return ProgramFolders().documents + "/addata.bin"; }
    static std::string TADataFile() { return ProgramFolders().documents + "/tadata.bin"; }
    static std::string AdPaidDataFile() { return ProgramFolders().documents + "/adpaiddata.bin"; }
};

struct FileConfigOld {  // paths of old installs; read only
    static std::string AdDataFile() { return ApplicationHelper::PersistentDataPath() + "/addata.bin"; }
    static std::string TADataFile() { return ApplicationHelper::PersistentDataPath() + "/tadata.bin"; }
};

// Returns a default T if neither file can be read.
template <class T>
T ReadDataFile(const std::string& path, const std::string& oldPath = "") {
    std::optional<T> found = VLKeyedArchiver::UnarchiveObjectWithFile<T>(path);
    if (!found && !oldPath.empty() && oldPath != path) found = VLKeyedArchiver::UnarchiveObjectWithFile<T>(oldPath);
    return found.value_or(T());
}

// Queues the write on the save thread.
template <class T>
void WriteDataFile(const std::string& path, const T& record) {
    VLEncoder coder;
    record.EncodeWithCoder(coder);
    SaveWriter().Write(path, VLKeyedArchiver::Archive(coder.Json()));
}
