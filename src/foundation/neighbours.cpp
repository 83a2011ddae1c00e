#include "foundation/neighbours.h"

namespace Neighbours {

static std::vector<const AnyCallback*>& All() {
    static std::vector<const AnyCallback*> all;
    return all;
}

AnyCallback::AnyCallback(const char* its) : name(its) {
    All().push_back(this);
}

std::vector<std::string> Unassigned() {
    std::vector<std::string> names;
    for (const AnyCallback* callback : All()) {
        if (!callback->IsAssigned()) names.push_back(callback->name);
    }
    return names;
}

}  // namespace Neighbours
