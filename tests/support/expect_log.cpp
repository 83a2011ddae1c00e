/*
 * Keeps each log line in one list, which the test main empties at the start of a test and searches
 * for errors at its end. A mutex guards the list, since background threads may log too.
 */
#include "support/expect_log.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "engine/base/log.h"

namespace {

std::mutex Guard;
std::vector<LogLine> Lines;

}  // namespace

void WatchLog() {
    SetConsoleLevel(LogLevel::Error);
    ListenToLog([](const LogLine& line) {
        const std::lock_guard lock(Guard);
        Lines.push_back(line);
    });
}

void ForgetLog() {
    const std::lock_guard lock(Guard);
    Lines.clear();
}

std::vector<std::string> TakeErrors() {
    const std::lock_guard lock(Guard);
    std::vector<std::string> errors;
    // Empties the whole list, so lines below error level are dropped as well.
    for (const LogLine& line : std::exchange(Lines, {})) {
        if (line.level == LogLevel::Error) errors.push_back(line.text);
    }
    return errors;
}

bool Logged(const std::string& text) {
    const std::lock_guard lock(Guard);
    const auto found = std::ranges::find_if(Lines, [&](const LogLine& l) { return l.text.find(text) != l.text.npos; });
    if (found == Lines.end()) return false;
    // Removes one line only: an error logged twice needs two calls.
    Lines.erase(found);
    return true;
}
