// A cached reference to a node or component in a component's own subtree, by path:
//     Part<Button> _close{this, "Contain/Close"};
// It is resolved on first use, at the latest just before OnCreate. A missing part is null and, unless it is
// Need::Optional, logs an error with the class and path.
#pragma once
#include <string>

#include "engine/os/os.h"
#include "engine/scene/component.h"

enum class Need { Required, Optional };

class PartBase {
public:
    PartBase(const PartBase&) = delete;
    PartBase& operator=(const PartBase&) = delete;

protected:
    PartBase(Component* owner, const char* path, Need need)
        : _owner(owner), _next(owner->_parts), _path(path), _need(need) {
        owner->_parts = this;
    }
    ~PartBase() = default;
    virtual Ref<Object> Resolve(Node& at) const = 0;
    virtual std::string TypeName() const = 0;
    void Check() const;  // resolves the path once; logs an error if a required part is missing

    mutable Ref<Object> _found;
    mutable bool _known = false;

private:
    friend class Component;
    Component* _owner;
    PartBase* _next;
    const char* _path;  // "" is the component's own node
    Need _need;
};

template <class T>
class Part final : PartBase {
public:
    Part(Component* owner, const char* path, Need need = Need::Required) : PartBase(owner, path, need) {}
    Ref<T> Get() const {
        if (!_known) Check();
        return static_cast<T*>(_found.Get());
    }
    operator Ref<T>() const { return Get(); }
    T* operator->() const { return &*Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return bool(Get()); }

private:
    Ref<Object> Resolve(Node& at) const override {
        if constexpr (std::is_same_v<T, Node>) {
            return &at;
        } else {
            return at.Get<T>();
        }
    }
    std::string TypeName() const override { return Os::ClassName(typeid(T)); }
};
