// What a node can do. Hooks run as src/README.md tells; constructors touch nothing, since templates hold components
// too.
#pragma once
#include "engine/base/object.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"

class Drawable;
class Value;

// Facts about a class of components. Classes with a name in templates add to it (see registered.h).
struct ComponentClass {
    std::string_view name;
    Component* (*make)() = nullptr;
    bool frames = false, lateFrames = false;                          // which hooks it has
    bool draws = false;                                               // it is a Drawable
    void (*copy)(const Component& from, Component& to) = nullptr;     // its `fields`
    std::string (*read)(const Value& from, Component& to) = nullptr;  // answers what was wrong, "" for nothing
};

class Component : public Object {
public:
    Component() = default;
    Component(const Component&) = delete;  // nodes are copied, not components
    Component& operator=(const Component&) = delete;

    Node* node = nullptr;  // outlives the component

    virtual void OnCreate() {}  // once, at the first activation
    virtual void OnEnable() {}  // each time it and its node become active
    virtual void OnStart() {}   // once, before its first frame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}  // at the end of the frame, if it was ever created
    // The size that its content wants; asked only where the template gives none.
    virtual std::optional<Size> ContentSize() { return {}; }
    // Whether a touch at this place around the pivot ends here instead of reaching what lies behind.
    virtual bool CatchesTouch(Point) { return false; }

    bool IsEnabled() const { return _enabled; }
    bool IsLive() const { return _live; }  // enabled, on an active node
    // A disabled one has no frames, but can still be called.
    void SetEnabled(bool enabled);
    void Destroy();

    // Runs it at once up to its first wait. It ends with this component, or when the node becomes inactive.
    RoutineHandle Run(Routine routine);
    void EndRoutines();
    bool HasRoutines() const { return _routines; }

    const ComponentClass& Class() const { return *_class; }
    Component* Next() const { return _next; }  // of the same node

private:
    friend class Node;
    friend class NodeCopier;
    friend class PartBase;
    friend class RoutineBody;
    friend class WorldState;

    void Create();
    void Enable();
    void Disable();

    const ComponentClass* _class = nullptr;
    Component* _next = nullptr;   // of the same node
    Component* _clone = nullptr;  // while a copy is made: the new one
    class PartBase* _parts = nullptr;
    RoutineBody* _routines = nullptr;
    int _frame = -1, _lateFrame = -1;  // places in the lists of whom frames call
    bool _enabled = true, _created = false, _live = false, _started = false, _gone = false;
};

template <class T>
struct ClassInfo {
    // A class has a hook when it or a base of it says something else than Component.
    static inline ComponentClass info = {
        .name = {},
        .make = []() -> Component* { return new T; },
        .frames = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>,
        .lateFrames = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>,
        .draws = std::is_base_of_v<Drawable, T>,
    };
};

template <class T>
Ref<T> Node::Add() {
    return static_cast<T*>(Add(ClassInfo<T>::info).Get());
}

template <class T>
Found<T> Node::Get() const {
    for (Component* c = _firstComponent; c; c = c->_next) {
        if (T* found = dynamic_cast<T*>(c)) return found;
    }
    return nullptr;
}

template <class T>
Found<T> Node::GetAbove() const {
    for (const Node* node = this; node; node = node->_parent) {
        if (Found<T> found = node->Get<T>()) return found;
    }
    return nullptr;
}

template <class T>
Found<T> Node::GetBelow() const {
    if (Found<T> found = Get<T>()) return found;
    for (Node* child = _firstChild; child; child = child->_next) {
        if (Found<T> found = child->GetBelow<T>()) return found;
    }
    return nullptr;
}

template <class T>
std::vector<Found<T>> Node::GetAllBelow() const {
    std::vector<Found<T>> all;
    const auto collect = [&all](const auto& self, const Node& node) -> void {
        for (Component* c = node._firstComponent; c; c = c->_next) {
            if (T* found = dynamic_cast<T*>(c)) all.push_back(found);
        }
        for (Node* child = node._firstChild; child; child = child->_next) self(self, *child);
    };
    collect(collect, *this);
    return all;
}
