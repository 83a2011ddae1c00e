/*
 * Resolves a component's part by path once and remembers the outcome, even a failure, so a missing
 * part is searched for and logged once.
 */
#include "engine/scene/part.h"

#include "engine/base/log.h"

void PartBase::Check() const {
    if (_known) return;
    _known = true;
    const Ref<Node> at = *_path ? _owner->node->Find(_path) : _owner->node;
    if (at) _found = Resolve(*at);
    if (_found || _need == Need::Optional) return;
    LogError("{} on {} needs a {} at \"{}\", {}", Os::ClassName(typeid(*_owner)), _owner->node->Path(), TypeName(),
             _path, at ? "which has none" : "where there is no node");
}
