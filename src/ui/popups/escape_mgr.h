// Back key (Escape) dispatch: listeners are called newest first until one handles it.
#pragma once
#include <vector>

#include "core/singleton.h"

class IKeyEscapeEvent {
public:
    virtual ~IKeyEscapeEvent() = default;
    virtual bool OnEscapeClick() = 0;  // returns true if handled
};

class EscapeMgr : public Singleton<EscapeMgr> {
public:
    // Adds it at the front; a listener that is already registered keeps its position. Not owned: it must remove itself.
    void AddListener(IKeyEscapeEvent* listener);
    void RemoveListener(IKeyEscapeEvent* listener);
    bool HasListen(const IKeyEscapeEvent* listener) const;
    void DispatchClick();

private:
    std::vector<IKeyEscapeEvent*> _list;  // the newest first
};
