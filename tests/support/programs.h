// The project's folders and programs, for tests that run them.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

std::filesystem::path ProjectFolder();
// Holds the programs and their assets
std::filesystem::path BuildFolder();

struct ProgramResult {
    int exitCode;        // 128 + the signal, if one ended it
    std::string output;  // standard output and standard error
};

// A child process. No shell is involved, so arguments may hold any character.
class ChildProcess {
public:
    // `environment`: "NAME=value" entries on top of this process's own
    explicit ChildProcess(const std::vector<std::string>& command, const std::vector<std::string>& environment = {});
    ChildProcess(const ChildProcess&) = delete;
    ~ChildProcess();  // kills it if it still runs

    void Signal(int signal) const;
    ProgramResult Wait();

private:
    int _process = 0;
    FILE* _output;
};

inline ProgramResult RunProgram(const std::vector<std::string>& command) {
    return ChildProcess(command).Wait();
}
