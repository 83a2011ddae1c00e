/*
 * Keeps the state of a run that the rest of the program asks about, and passes control to a shell,
 * by default the window. Another shell has to be set before RunApplication is called.
 */
#include "engine/platform/application.h"

#include <map>

#include "engine/os/os.h"

namespace {

ApplicationShell Shell = RunInWindow;
std::vector<std::string> Arguments;
bool Quitting = false, HasFailed = false;

auto& Options() {
    static std::map<std::string, std::string, std::less<>> options;
    return options;
}

}  // namespace

int RunApplication(int count, char** arguments, const Application& application) {
    Os::ReturnFreedBuffers();
    Arguments.assign(arguments + 1, arguments + count);
    const int code = Shell(application);
    // A failure turns exit code 0 into 1; a non-zero code from the shell stays.
    return HasFailed && code == 0 ? 1 : code;
}

const std::vector<std::string>& ApplicationArguments() {
    return Arguments;
}

bool IsDriven() {
    return Shell != RunInWindow;
}

void QuitApplication(bool quits) {
    // False takes back a request to quit, but an earlier failure still counts for the exit code.
    Quitting = quits;
}

void FailApplication() {
    Quitting = HasFailed = true;
}

bool IsQuitting() {
    return Quitting;
}

Listeners<bool>& OnApplicationPause() {
    static Listeners<bool> listeners;
    return listeners;
}

void SetApplicationShell(ApplicationShell shell) {
    Shell = shell;
}

std::string ServiceOption(std::string_view key, std::string otherwise) {
    const auto found = Options().find(key);
    return found == Options().end() ? std::move(otherwise) : found->second;
}

void SetServiceOption(std::string_view key, std::string value) {
    Options()[std::string(key)] = std::move(value);
}
