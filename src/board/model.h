// Shorthands for code that works on the board in play.
#pragma once
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/log_help.h"

inline GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

// A debug line under the label Game. Nothing is formatted while the label is off.
template <class... A>
void LogGame(fmt::format_string<A...> text, A&&... values) {
    LogHelp::LogDebug(LogLabel::Game, text, std::forward<A>(values)...);
}
