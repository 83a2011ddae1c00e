// Event bus spy: records the given events in the order they are sent.
#pragma once
#include <vector>

#include "core/event_bus.h"

class Told : public Object {
public:
    explicit Told(const std::vector<EventDefine>& events) {
        for (EventDefine id : events) {
            EnumEvent::Register(id, {this, [this, id] { list.push_back(int(id)); }});
            EnumEventIntParam::Register(id, {this, [this, id](int) { list.push_back(int(id)); }});
        }
    }
    std::vector<int> list;
};
