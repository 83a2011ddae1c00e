// Shorthands: Model() for the current board, Mode() for what its mode looks like, LogGame() for debug logging.
#pragma once
#include "board/game_base.h"
#include "board/game_type.h"
#include "core/log_help.h"
#include "foundation/tables/game_modes.h"

inline GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

inline const ModeInfo& Mode() {
    return InfoOf(GameTypeMgr::Instance().CurGameType());
}

inline bool IsRotateMap() {
    return GameTypeMgr::Instance().CurGameType() == GameType::RotateMap;
}

// A debug line under the label Game. Nothing is formatted while the label is off.
template <class... A>
void LogGame(fmt::format_string<A...> text, A&&... values) {
    LogHelp::LogDebug(LogLabel::Game, text, std::forward<A>(values)...);
}
