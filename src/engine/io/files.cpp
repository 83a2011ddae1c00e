#include "engine/io/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>

namespace {

class Handle {
public:
    Handle(const std::string& path, int flags) : _descriptor(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~Handle() { Close(); }
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
    explicit operator bool() const { return _descriptor >= 0; }
    int Descriptor() const { return _descriptor; }
    bool Close() {
        const int descriptor = _descriptor;
        _descriptor = -1;
        return descriptor < 0 || close(descriptor) == 0;
    }

private:
    int _descriptor;
};

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return false;
        bytes.remove_prefix(size_t(count));
    }
    return true;
}

bool WriteNew(const std::string& path, std::string_view bytes) {
    Handle file(path, O_WRONLY | O_CREAT | O_TRUNC);
    return file && WriteAll(file.Descriptor(), bytes) && fsync(file.Descriptor()) == 0 && file.Close();
}

std::string BesideProgram(const char* name) {
    std::error_code unknown;
    return std::filesystem::read_symlink("/proc/self/exe", unknown).parent_path() / name;
}

}  // namespace

Folders& ProgramFolders() {
    static Folders folders = {.assets = BesideProgram("assets")};
    return folders;
}

std::optional<std::string> ReadFile(const std::string& path) {
    const Handle file(path, O_RDONLY);
    struct stat info {};
    if (!file || fstat(file.Descriptor(), &info) != 0 || !S_ISREG(info.st_mode)) return {};
    std::string bytes(size_t(info.st_size), '\0');
    size_t filled = 0;
    while (filled < bytes.size()) {
        const ssize_t count = read(file.Descriptor(), bytes.data() + filled, bytes.size() - filled);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return {};
        if (count == 0) break;
        filled += size_t(count);
    }
    bytes.resize(filled);
    return bytes;
}

bool WriteFile(const std::string& path, std::string_view bytes, std::string* error) {
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    const std::string temporary = path + ".new";
    std::error_code ignored;  // what matters is whether the file can be written
    if (!folder.empty()) std::filesystem::create_directories(folder, ignored);
    if (WriteNew(temporary, bytes) && rename(temporary.c_str(), path.c_str()) == 0) {
        const Handle directory(folder.empty() ? "." : folder.string(), O_RDONLY | O_DIRECTORY);
        if (directory) fsync(directory.Descriptor());  // the rename must survive a power cut too
        return true;
    }
    if (error) *error = std::strerror(errno);
    unlink(temporary.c_str());
    return false;
}

bool FileExists(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

std::optional<std::string> ReadAsset(std::string_view key) {
    return ReadFile(ProgramFolders().assets + "/" + std::string(key));
}
