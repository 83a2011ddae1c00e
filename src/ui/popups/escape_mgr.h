// The back key goes to whoever asked for it last, until somebody has dealt with it.
#pragma once
#include <vector>

#include "core/singleton.h"

class IKeyEscapeEvent {
public:
    virtual ~IKeyEscapeEvent() = default;
    virtual bool OnEscapeClick() = 0;  // true: dealt with
};

class EscapeMgr : public Singleton<EscapeMgr> {
public:
    // In front of all others; one that is there already keeps its place. Whoever leaves removes itself.
    void AddListener(IKeyEscapeEvent* listener);
    void RemoveListener(IKeyEscapeEvent* listener);
    bool HasListen(const IKeyEscapeEvent* listener) const;
    void DispatchClick();

private:
    std::vector<IKeyEscapeEvent*> _list;  // the newest first
};
