// The clock of something that ends, on every "ui/TimerPill": its first text tells how long it still runs, and a child
// "Finished" takes its place.
#pragma once
#include <cstdint>

#include "engine/base/delegate.h"
#include "engine/scene/part.h"

class CountDown final : public Component {
public:
    void Start(int64_t end, Action over = {});  // Unix seconds. Calls back once, in this call if it is over already

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSecond();

    Part<Node> _finished{this, "Finished", Need::Perhaps};
    int64_t _end = -1;  // before it has started
    Action _over;
};
