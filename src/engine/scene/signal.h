// Lets a coroutine wait for a callback without lending it a local:
//     Signal landed;
//     gift->OnLanded.Add(landed.Raiser());
//     co_await landed.Wait();
// The wait also ends when every copy of the callback has been destroyed without a call.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "engine/scene/routine.h"

class Signal {
public:
    Action Raiser() const {  // safe to call after the coroutine has ended
        return [isRaised = _isRaised] { *isRaised = true; };
    }
    auto Wait() const {
        return Until([this] { return *_isRaised || _isRaised.use_count() == 1; });
    }

private:
    std::shared_ptr<bool> _isRaised = std::make_shared<bool>();
};
