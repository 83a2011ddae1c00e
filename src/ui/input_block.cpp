#include "ui/input_block.h"

#include <fmt/core.h>

#include <algorithm>

#include "core/log_help.h"
#include "engine/time/clocks.h"
#include "engine/ui/pointer.h"

namespace {

constexpr double LongestTouchBlock = 30;  // only a bug takes longer

struct Hold {
    Input what;
    std::source_location by;
};
auto& Holds = *new std::vector<Hold*>;  // leaked, since other statics may hold blocks until exit
double TouchDeadline = 0;               // game time

bool IsHeld(Input what) {
    return std::ranges::find(Holds, what, &Hold::what) != Holds.end();
}

void SwitchTouches() {
    if (const Ref<EventSystem> events = EventSystem::Current()) events->SetEnabled(!IsHeld(Input::Touches));
}

void End(Hold* hold) {
    const bool isCounted = std::erase(Holds, hold) > 0;  // not if it was lifted
    if (isCounted && hold->what == Input::Touches) {
        LogHelp::LogDebug(LogLabel::System, "SetTouchEnable:{}", true);
        SwitchTouches();
    }
    delete hold;
}

}  // namespace

InputBlock Block(Input what, std::source_location by) {
    const std::shared_ptr<Hold> hold(new Hold{what, by}, End);
    Holds.push_back(hold.get());
    if (what == Input::Touches) {
        LogHelp::LogDebug(LogLabel::System, "SetTouchEnable:{}", false);
        TouchDeadline = GameTime().now + LongestTouchBlock;
        SwitchTouches();
    }
    InputBlock block;
    block._hold = hold;
    return block;
}

bool IsBlocked(Input what) {
    return IsHeld(what) || (what == Input::BackKey && IsHeld(Input::Touches));
}

std::vector<std::string> InputBlocks() {
    constexpr const char* Names[] = {"Touches", "BackKey", "Buttons"};
    std::vector<std::string> all;
    for (const Hold* hold : Holds) {
        const std::string_view file = hold->by.file_name();
        all.push_back(
            fmt::format("{}: {}:{}", Names[size_t(hold->what)], file.substr(file.rfind('/') + 1), hold->by.line()));
    }
    return all;
}

void LiftTouchBlocks() {
    std::erase_if(Holds, [](const Hold* hold) { return hold->what == Input::Touches; });
    SwitchTouches();
}

bool LiftLateTouchBlocks() {
    if (EventSystem::alone) TouchDeadline = GameTime().now + LongestTouchBlock;  // a store sheet may take any time
    if (!IsHeld(Input::Touches) || TouchDeadline >= GameTime().now) return false;
    LiftTouchBlocks();
    return true;
}
