// Reading and writing whole files: saves and shipped assets.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Set at start-up by the window, the driver or a test.
struct Folders {
    std::string assets;                   // shipped assets; next to the executable by default
    std::string documents = "save";       // save files
    std::string persistent = "save/old";  // saves of old versions, and the editors' files
    std::string content;                  // sources of the assets; empty unless the program runs inside the project
};
Folders& ProgramFolders();

std::optional<std::string> ReadFile(const std::string& path);
// Atomic: writes a temporary file, flushes and renames it, so a failure leaves the old content. Creates missing
// folders.
bool WriteFile(const std::string& path, std::string_view bytes, std::string* error = nullptr);
bool FileExists(const std::string& path);

// Shipped files, by key ("Levels/12.txt"). Nothing else reads them.
std::optional<std::string> ReadAsset(std::string_view key);
bool HasAsset(std::string_view key);
// For a large file of which only parts are needed. Null if it is missing.
std::shared_ptr<const std::string_view> MapAsset(std::string_view key);
