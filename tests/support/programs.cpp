/*
 * Starts programs through `env` and collects their output in a temporary file, which Wait reads
 * once the child has ended. A `_process` of 0 means that there is no child to signal or wait for.
 */
#include "support/programs.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/os/os.h"

std::filesystem::path ProjectFolder() {
    return PROJECT_FOLDER;
}

std::filesystem::path BuildFolder() {
    return Os::ProgramFolder();
}

ChildProcess::ChildProcess(const std::vector<std::string>& command, const std::vector<std::string>& environment)
    : _output(std::tmpfile()) {  // a file, since an unread pipe would fill up and block
    // Becomes "env NAME=value program argument", so the entries must come before the command.
    std::vector<char*> arguments = {const_cast<char*>("env")};
    for (const auto* list : {&environment, &command}) {
        for (const std::string& argument : *list) arguments.push_back(const_cast<char*>(argument.c_str()));
    }
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (const int stream : {STDOUT_FILENO, STDERR_FILENO}) {
        posix_spawn_file_actions_adddup2(&files, fileno(_output), stream);
    }
    if (posix_spawnp(&_process, "env", &files, nullptr, arguments.data(), environ) != 0) _process = 0;
    posix_spawn_file_actions_destroy(&files);
}

ChildProcess::~ChildProcess() {
    // Does nothing after Wait, which has cleared `_process`.
    Signal(SIGKILL);
    Wait();
    std::fclose(_output);
}

void ChildProcess::Signal(int signal) const {
    // The check matters: kill with process 0 would signal this program's own group.
    if (_process) kill(_process, signal);
}

ProgramResult ChildProcess::Wait() {
    if (!_process) return {127, "the program doesn't run"};
    int status = 0;
    waitpid(_process, &status, 0);
    _process = 0;

    // A child ended by SIGKILL, signal 9, gives 137.
    ProgramResult result{WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status)};
    // The child shares the file position, which is now at the end of its output.
    std::rewind(_output);
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, _output)) result.output.append(part, size);
    return result;
}
