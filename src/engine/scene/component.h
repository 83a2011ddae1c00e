// Base class of components, with their life-cycle hooks (see docs/architecture.md). Constructors must have no side
// effects, since templates hold components too.
#pragma once
#include "engine/base/object.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"

class Drawable;
class Value;

// Type information of a component class. `Registered` (registered.h) adds the name, `copy` and `read`.
struct ComponentClass {
    std::string_view name;
    Component* (*make)() = nullptr;
    bool frames = false, lateFrames = false;                          // overrides OnFrame, OnLateFrame
    bool draws = false;                                               // it is a Drawable
    void (*copy)(const Component& from, Component& to) = nullptr;     // copies `fields`
    std::string (*read)(const Value& from, Component& to) = nullptr;  // returns the invalid field's path, or ""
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
    // The preferred size of its content. Used only if the node has no explicit size.
    virtual std::optional<Size> ContentSize() { return {}; }
    // Hit test: whether a touch at this position, relative to the pivot, is blocked from reaching what is behind.
    virtual bool CatchesTouch(Point) { return false; }

    bool IsEnabled() const { return _enabled; }
    bool IsLive() const { return _live; }  // enabled, on an active node
    // A disabled component gets no OnFrame or OnLateFrame; its coroutines keep running.
    void SetEnabled(bool enabled);
    void Destroy();  // Refs become null at once; OnDestroy and deletion follow at the end of the frame

    // Starts a coroutine and runs it up to its first wait. It is cancelled when this component is destroyed or the node
    // becomes inactive. On an inactive node it doesn't start, and the handle is null.
    RoutineHandle Run(Routine routine);
    void EndRoutines();
    bool HasRoutines() const { return _routines; }

    const ComponentClass& Class() const { return *_class; }
    Component* Next() const { return _next; }  // on the same node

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
    Component* _next = nullptr;   // on the same node
    Component* _clone = nullptr;  // its counterpart, while a copy is being made
    class PartBase* _parts = nullptr;
    RoutineBody* _routines = nullptr;
    int _frame = -1, _lateFrame = -1;  // indexes in WorldState's call lists
    bool _enabled = true, _created = false, _live = false, _started = false, _gone = false;
};

template <class T>
struct ClassInfo {
    // A hook counts only if T or one of its bases overrides it.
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
