/*
 * Dispatch walks a copy of the list, so a listener may add or remove entries while it handles the
 * key.
 */
#include "ui/popups/escape_mgr.h"

#include <algorithm>

void EscapeMgr::AddListener(IKeyEscapeEvent* listener) {
    if (!HasListen(listener)) _list.insert(_list.begin(), listener);
}

void EscapeMgr::RemoveListener(IKeyEscapeEvent* listener) {
    std::erase(_list, listener);
}

bool EscapeMgr::HasListen(const IKeyEscapeEvent* listener) const {
    return std::ranges::find(_list, listener) != _list.end();
}

void EscapeMgr::DispatchClick() {
    const auto listeners = _list;
    for (IKeyEscapeEvent* listener : listeners) {
        // An earlier listener in this pass may have removed this one, so it is looked up before
        // the call.
        if (HasListen(listener) && listener->OnEscapeClick()) return;
    }
}
