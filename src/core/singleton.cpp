#include "core/singleton.h"

#include <vector>

namespace {

std::vector<void (*)()>& Known() {
    static std::vector<void (*)()> known;
    return known;
}

}  // namespace

std::recursive_mutex& singletons::Guard() {
    static std::recursive_mutex guard;
    return guard;
}

void singletons::Remember(void (*free)()) {
    Known().push_back(free);
}

void FreeSingletons() {
    while (!Known().empty()) {  // a destructor may ask for a manager again
        const auto free = Known().back();
        Known().pop_back();
        free();
    }
}
