/*
 * Writes log lines to stderr and to one listener, under a single lock that also guards the
 * listener and the console level.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <mutex>
#include <utility>

namespace {

std::recursive_mutex Guard;  // a listener may log
LogListener Listener;
LogLevel ConsoleLevel = LogLevel::Debug;

}  // namespace

void WriteLog(LogLevel level, std::string text) {
    static constexpr const char* Names[] = {"debug", "warning", "error"};
    const std::lock_guard lock(Guard);
    if (level >= ConsoleLevel) std::fprintf(stderr, "%s: %s\n", Names[size_t(level)], text.c_str());
    // Runs with the lock held, so other threads that log wait for the listener. The text is moved
    // only after it was printed.
    if (Listener) Listener({level, std::move(text)});
}

LogListener ListenToLog(LogListener listener) {
    const std::lock_guard lock(Guard);
    return std::exchange(Listener, std::move(listener));
}

void SetConsoleLevel(LogLevel level) {
    const std::lock_guard lock(Guard);
    ConsoleLevel = level;
}
