/*
 * Redirects saves and settings to a fresh folder and puts the program's folders back afterwards.
 * It also simulates a full disk through the process's file size limit.
 */
#include "support/temp_folder.h"

#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

#include "engine/io/file_writer.h"
#include "engine/platform/settings.h"

namespace {

std::filesystem::path MakeFolder() {
    static int count = 0;
    const auto path = std::filesystem::temp_directory_path() /
                      ("teacup-test-" + std::to_string(getpid()) + "-" + std::to_string(++count));
    std::filesystem::create_directories(path);
    return path;
}

}  // namespace

TempFolder::TempFolder() : path(MakeFolder()) {
    Folders& folders = ProgramFolders();
    folders.documents = *this / "documents";
    folders.persistent = *this / "persistent";
    StoredSettings().Open(*this / "settings.json");
}

TempFolder::~TempFolder() {
    // Pending saves must be written before the folders are switched back and the files removed.
    SaveWriter().Finish();
    ProgramFolders() = _before;
    StoredSettings() = {};
    // A folder that can't be removed must not throw from a destructor.
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

FullDisk::FullDisk(unsigned long bytes) {
    std::signal(SIGXFSZ, SIG_IGN);  // the write then fails, as it does on a full disk
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    _before = limit.rlim_cur;
    // Lowers only the soft limit, so that the destructor may raise it again.
    limit.rlim_cur = bytes;
    setrlimit(RLIMIT_FSIZE, &limit);
}

FullDisk::~FullDisk() {
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    limit.rlim_cur = _before;
    setrlimit(RLIMIT_FSIZE, &limit);
}
