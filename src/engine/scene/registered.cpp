/*
 * Maps names to component classes. The map holds only views and pointers, so each ComponentClass
 * and its name must outlive it.
 */
#include "engine/scene/registered.h"

#include <cassert>
#include <unordered_map>

namespace {

auto& Classes() {
    static std::unordered_map<std::string_view, const ComponentClass*> classes;
    return classes;
}

}  // namespace

const ComponentClass* FindClass(std::string_view name) {
    const auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : found->second;
}

void RegisterClass(ComponentClass& info) {
    // For a duplicate name, emplace keeps the first class.
    [[maybe_unused]] const bool isNew = Classes().emplace(info.name, &info).second;
    assert(isNew && "two classes of components share a name");
}
