#include "engine/scene/component.h"

#include "engine/scene/layout.h"
#include "engine/scene/part.h"
#include "engine/scene/world_state.h"

void Component::Create() {
    if (_created) return;
    _created = true;
    for (PartBase* part = _parts; part; part = part->_next) part->Check();
    Guarded([&] { OnCreate(); });
}

void Component::Enable() {
    if (_live || _gone || !_enabled || !node->_active) return;
    _live = true;
    WorldState& world = WorldState::Get();
    if (_class->frames) world.frames.Add(this, _frame);
    if (_class->lateFrames) world.lateFrames.Add(this, _lateFrame);
    Guarded([&] { OnEnable(); });
    if (_live && !_started) world.starts.push_back(this);
}

void Component::Disable() {
    if (!_live) return;
    _live = false;
    WorldState& world = WorldState::Get();
    if (_frame >= 0) world.frames.Remove(_frame);
    if (_lateFrame >= 0) world.lateFrames.Remove(_lateFrame);
    Guarded([&] { OnDisable(); });
}

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    if (!enabled) {
        Disable();
    } else if (_created) {
        Enable();
    }
}

void Component::Destroy() {
    if (_gone) return;
    _gone = true;
    Disable();
    EndRoutines();
    Forget();
    if (node->_group == this) node->_group = nullptr;
    Component** link = &node->_firstComponent;
    while (*link != this) link = &(*link)->_next;
    *link = _next;
    WorldState::Get().deadComponents.push_back(this);
}
