// Logging. Each line goes to the console (stderr) and to an optional listener.
#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Debug, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

void WriteLog(LogLevel level, std::string text);
// Called for each line, on the thread that logs it. Pass null to stop listening. Returns the previous listener.
using LogListener = std::function<void(const LogLine&)>;
LogListener ListenToLog(LogListener listener);
// Lines below this level don't reach the console; listeners get them all.
void SetConsoleLevel(LogLevel level);

template <class... A>
void LogDebug(fmt::format_string<A...> text, A&&... values) {
    WriteLog(LogLevel::Debug, fmt::format(text, std::forward<A>(values)...));
}
template <class... A>
void LogWarning(fmt::format_string<A...> text, A&&... values) {
    WriteLog(LogLevel::Warning, fmt::format(text, std::forward<A>(values)...));
}
template <class... A>
void LogError(fmt::format_string<A...> text, A&&... values) {
    WriteLog(LogLevel::Error, fmt::format(text, std::forward<A>(values)...));
}
