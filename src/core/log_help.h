// Logging with a label per subsystem: LogHelp::LogWarning(LogLabel::Collect, "row {} has no reward", row). Debug lines
// and warnings can be filtered by label; errors are always logged. The texts are fixed, typos included, because log
// readers search for them. New code calls LogHelp::LogDebug, or LogGame (board/model.h) for a level's board. The plain
// LogDebug has no label, so don't use it.
#pragma once
#include "engine/base/log.h"

enum class LogLabel { TurnTable, SignIn, Umeng, System, Splash, Editor, TA, Treasure, Collect, MagicHat, Game };

namespace LogHelp {

bool IsOpen(LogLevel level, LogLabel label);
void Write(LogLevel level, LogLabel label, fmt::string_view text, fmt::format_args values);

template <class... A>
void LogDebug(LogLabel label, fmt::format_string<A...> text, A&&... values) {
    Write(LogLevel::Debug, label, text, fmt::make_format_args(values...));
}
template <class... A>
void LogWarning(LogLabel label, fmt::format_string<A...> text, A&&... values) {
    Write(LogLevel::Warning, label, text, fmt::make_format_args(values...));
}
template <class... A>
void LogError(LogLabel label, fmt::format_string<A...> text, A&&... values) {
    Write(LogLevel::Error, label, text, fmt::make_format_args(values...));
}

// Not called by the game
void OpenLog(LogLevel lowest);
void CloseLog();    // only errors are logged afterwards
void InitLogSet();  // restores the default: every label but TA and Game
void OnlyAddLogSet(LogLabel label);
void RemoveLogBySet(LogLabel label);

}  // namespace LogHelp
