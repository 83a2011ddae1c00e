#pragma once
#include <filesystem>
#include <string>

#include "engine/io/files.h"

// An empty folder for the length of a test. All of the program's own files lie in it meanwhile.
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

// A disk on which no file grows beyond so many bytes.
class FullDisk {
public:
    explicit FullDisk(unsigned long bytes = 0);
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    unsigned long _before;
};
