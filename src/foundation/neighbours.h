// Callbacks through which a lower layer calls a higher one without including it. Each folder declares those that it
// calls in its own neighbours.h; those that several folders call are here. The layer that answers assigns them in its
// Install function, which wiring.cpp calls. One that nobody assigns is logged as an error at start-up.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace Neighbours {

class AnyCallback {
public:
    bool IsAssigned() const { return _isAssigned; }
    const char* const name;

protected:
    explicit AnyCallback(const char* name);
    AnyCallback(const AnyCallback&) = delete;
    bool _isAssigned = false;
};

template <class Signature>
class Callback : public AnyCallback, std::function<Signature> {
public:
    explicit Callback(const char* name) : AnyCallback(name) {}
    void operator=(std::function<Signature> answer) {
        _isAssigned = bool(answer);
        std::function<Signature>::operator=(std::move(answer));
    }
    using std::function<Signature>::operator();
};

std::vector<std::string> Unassigned();

inline Callback<std::string()> supportCode("supportCode");  // identifies the player's analytics events
inline Callback<bool()> isLevelReady("isLevelReady");       // a level is being prepared or played
inline Callback<bool()> isInGarden("isInGarden");
inline Callback<int()> treasureLevel("treasureLevel");  // the garden's next level, picked on demand; else 0

}  // namespace Neighbours
