// File system helpers for tests: a temporary save folder and a simulated full disk.
#pragma once
#include <filesystem>
#include <string>

#include "engine/io/files.h"

// An empty folder that holds the program's saves and settings while the object exists.
class TempFolder {
public:
    TempFolder();
    ~TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    std::string operator/(const std::string& name) const { return (path / name).string(); }

    const std::filesystem::path path;

private:
    const Folders _before = ProgramFolders();
};

// While it exists, writes that would grow a file beyond `bytes` fail.
class FullDisk {
public:
    explicit FullDisk(unsigned long bytes = 0);
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    unsigned long _before;
};
