#include "engine/io/files.h"

#include <filesystem>
#include <fstream>

#include "engine/os/os.h"

namespace {

std::string FindContent() {
    namespace fs = std::filesystem;
    std::error_code ignored;
    for (fs::path folder = Os::ProgramFolder(); folder.has_relative_path(); folder = folder.parent_path()) {
        if (fs::is_directory(folder / "content/views", ignored)) return folder / "content";
    }
    return "";
}

std::string AssetFile(std::string_view key) {
    return ProgramFolders().assets + "/" + std::string(key);
}

}  // namespace

Folders& ProgramFolders() {
    static Folders folders = {.assets = Os::ProgramFolder() + "/assets", .content = FindContent()};
    return folders;
}

std::optional<std::string> ReadFile(const std::string& path) {
    std::error_code unknown;
    const auto size = std::filesystem::file_size(path, unknown);  // fails for a folder
    std::ifstream file(path, std::ios::binary);
    if (unknown || !file) return {};
    std::string bytes(size, '\0');
    file.read(bytes.data(), std::streamsize(size));
    if (file.bad()) return {};
    bytes.resize(size_t(file.gcount()));
    return bytes;
}

bool WriteFile(const std::string& path, std::string_view bytes, std::string* error) {
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    std::error_code ignored;  // what matters is whether the file can be written
    if (!folder.empty()) std::filesystem::create_directories(folder, ignored);
    return Os::ReplaceFile(path, bytes, error);
}

bool FileExists(const std::string& path) {
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

std::optional<std::string> ReadAsset(std::string_view key) {
    return ReadFile(AssetFile(key));
}

bool HasAsset(std::string_view key) {
    return FileExists(AssetFile(key));
}

std::shared_ptr<const std::string_view> MapAsset(std::string_view key) {
    return Os::MapFile(AssetFile(key));
}
