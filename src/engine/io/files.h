// Whole files: the player's own and those that come with the program.
#pragma once
#include <optional>
#include <string>
#include <string_view>

// Where files lie. Whoever starts the program sets it.
struct Folders {
    std::string assets;                   // what comes with the program; beside it unless set
    std::string documents = "save";       // what it saves
    std::string persistent = "save/old";  // where old installs saved, and where editors do
};
Folders& ProgramFolders();

std::optional<std::string> ReadFile(const std::string& path);
// Writes beside the file, flushes and renames, so that a failure leaves the old content. Makes the folder if it must.
bool WriteFile(const std::string& path, std::string_view bytes, std::string* error = nullptr);
bool FileExists(const std::string& path);

// A file that comes with the program, by its key ("Levels/12.txt").
std::optional<std::string> ReadAsset(std::string_view key);
