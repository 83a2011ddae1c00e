/*
 * Keeps the functions that free the singletons in order of creation, and runs them from the back.
 */
#include "core/singleton.h"

#include <vector>

namespace {

std::vector<void (*)()>& Deleters() {
    static std::vector<void (*)()> deleters;
    return deleters;
}

}  // namespace

std::recursive_mutex& singletons::Mutex() {
    static std::recursive_mutex mutex;
    return mutex;
}

void singletons::Register(void (*free)()) {
    Deleters().push_back(free);
}

void FreeSingletons() {
    while (!Deleters().empty()) {  // a destructor may create a singleton again
        const auto free = Deleters().back();
        // Removed before the call, since free() may append a new entry.
        Deleters().pop_back();
        free();
    }
}
