/*
 * Filters log lines by a lowest level and by a mask with one bit per label, then formats those
 * that pass and hands them to the engine's log. Errors skip both filters.
 */
#include "core/log_help.h"

#include <atomic>

namespace {

// Indexed by LogLabel, so the order must match the enum.
constexpr const char* Names[] = {"TurnTable", "SignIn",   "Umeng",   "System",   "Splash", "Editor",
                                 "TA",        "Treasure", "Collect", "MagicHat", "Game"};
constexpr unsigned Bit(LogLabel label) {
    return 1u << unsigned(label);
}
constexpr unsigned StartLabels = ~(Bit(LogLabel::TA) | Bit(LogLabel::Game));

std::atomic<unsigned> Labels = StartLabels;
std::atomic<LogLevel> Lowest = LogLevel::Debug;

}  // namespace

void LogHelp::OpenLog(LogLevel lowest) {
    Lowest = lowest;
}
void LogHelp::CloseLog() {
    Lowest = LogLevel::Error;
}
void LogHelp::InitLogSet() {
    Labels = StartLabels;
}
void LogHelp::OnlyAddLogSet(LogLabel label) {
    Labels = Bit(label);
}
void LogHelp::RemoveLogBySet(LogLabel label) {
    Labels &= ~Bit(label);
}
bool LogHelp::IsOpen(LogLevel level, LogLabel label) {
    return level == LogLevel::Error || (level >= Lowest && (Labels & Bit(label)));
}

void LogHelp::Write(LogLevel level, LogLabel label, fmt::string_view text, fmt::format_args values) {
    // Checked before formatting, so a filtered line costs no string work.
    if (!IsOpen(level, label)) return;
    // The letter is picked by the level's number, which relies on Debug, Warning and Error being
    // 0, 1 and 2.
    WriteLog(level,
             fmt::format("{}, [{}]: {}", Names[size_t(label)], "DWE"[size_t(level)], fmt::vformat(text, values)));
}
