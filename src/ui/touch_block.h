// Blocks touches and the back key for as long as it lives:
//     const TouchBlock block = BlockTouches();
//     co_await FlyRewards();
// A coroutine that ends early destroys its locals, so the block can't be forgotten. Copies share one block.
#pragma once
#include <memory>

class TouchBlock {
public:
    void Release() { _hold.reset(); }

private:
    friend class EventSystemHelper;
    std::shared_ptr<void> _hold;  // its deleter lifts the block
};

[[nodiscard]] TouchBlock BlockTouches();
