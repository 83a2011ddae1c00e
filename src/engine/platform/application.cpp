#include "engine/platform/application.h"

#include <SDL.h>
#include <malloc.h>

#include <map>

#include "engine/io/files.h"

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
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 256 << 10);  // a fixed threshold, or freed decode buffers would stay in the heap
#endif
    Arguments.assign(arguments + 1, arguments + count);
    if (char* folder = SDL_GetBasePath()) {
        ProgramFolders().assets = folder + std::string("assets");
        SDL_free(folder);
    }
    const int code = Shell(application);
    return HasFailed && code == 0 ? 1 : code;
}

const std::vector<std::string>& ApplicationArguments() {
    return Arguments;
}

bool IsDriven() {
    return Shell != RunInWindow;
}

void QuitApplication(bool quits) {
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
