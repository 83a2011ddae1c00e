#include "engine/scene/part.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include "engine/base/log.h"

std::string ClassName(const std::type_info& type) {
    int status = 0;
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                           &std::free);
    return name ? name.get() : type.name();
}

void PartBase::Check() const {
    if (_known) return;
    _known = true;
    const Ref<Node> at = *_path ? _owner->node->Find(_path) : _owner->node;
    if (at) _found = Resolve(*at);
    if (_found || _need == Need::Optional) return;
    LogError("{} on {} needs a {} at \"{}\", {}", ClassName(typeid(*_owner)), _owner->node->Path(), TypeName(), _path,
             at ? "which has none" : "where there is no node");
}
