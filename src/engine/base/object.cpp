/*
 * Keeps the table of slots through which weak references find their objects. Each object takes a
 * slot when it is constructed; Forget clears the slot and raises its generation, and the
 * destructor then frees it for reuse. A reference remembers slot and generation, so one to an
 * earlier object doesn't match the slot's next user.
 */
#include "engine/base/object.h"

#include <cstdlib>

#include "engine/base/log.h"

namespace {

std::vector<uint32_t>& FreeSlots() {
    static std::vector<uint32_t> slots;
    return slots;
}

}  // namespace

#ifdef NDEBUG
bool StopAtDeadReference = false;
#else
bool StopAtDeadReference = true;
#endif

Object::Slot Object::NullSlot{nullptr, 0};
Object::Slot* Object::Slots = &NullSlot;  // until the first object is created

uint32_t Object::TakeSlot(Object* object) {
    // Leaked on purpose: static objects may be destroyed after it would be.
    static std::vector<Slot>& all = *new std::vector<Slot>{{nullptr, 0}};
    std::vector<uint32_t>& free = FreeSlots();
    uint32_t slot = uint32_t(all.size());
    if (free.empty()) {
        all.push_back({object, 1});
        // push_back may have moved the table.
        Slots = all.data();
    } else {
        slot = free.back();
        free.pop_back();
        // The generation stays as Forget left it, which keeps old references null.
        all[slot].object = object;
    }
    return slot;
}

Object::Object() : _slot(TakeSlot(this)) {}

Object::~Object() {
    Forget();
    FreeSlots().push_back(_slot);
}

void Object::Forget() {
    Slot& slot = Slots[_slot];
    // The destructor calls this again after an early Forget; the second call changes nothing.
    if (!slot.object) return;
    slot.object = nullptr;
    ++slot.generation;
}

void UseOfDeadObject() {
    if (StopAtDeadReference) {
        LogError("use of an object that has gone; stopped here so that a debugger shows who did it");
        std::abort();
    }
    throw DeadReference();
}

void LogDeadReference() {
    LogError("a call ended early: it used an object that has gone");
}
