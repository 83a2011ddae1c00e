// Touches, the back key or some buttons are ignored for as long as anybody holds a block on them:
//     const InputBlock block = Block(Input::Touches);
//     co_await FlyRewards();
// A coroutine that ends early destroys its locals, and a component its members, so a block can't be forgotten. Copies
// share one block.
#pragma once
#include <memory>
#include <source_location>
#include <string>
#include <vector>

enum class Input {
    Touches,  // and with them the back key. Ends 30 s after the latest such block at the latest
    BackKey,
    Buttons,  // those that pay, play a video or leave the page; they ask IsBlocked
};

class InputBlock {
public:
    void Release() { _hold.reset(); }

private:
    friend InputBlock Block(Input what, std::source_location by);
    std::shared_ptr<void> _hold;
};

[[nodiscard]] InputBlock Block(Input what, std::source_location by = std::source_location::current());
bool IsBlocked(Input what);
std::vector<std::string> InputBlocks();  // for diagnostics, such as "Touches: task_view.cpp:135"

// For EventSystemHelper.
void LiftTouchBlocks();
bool LiftLateTouchBlocks();  // true if their time is up
