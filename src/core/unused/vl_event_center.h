// Event bus keyed by name, for events without an id in EventDefine. Posts with a parameter reach only listeners that
// take one, and vice versa.
#pragma once
#include <any>
#include <string>
#include <unordered_map>

#include "core/singleton.h"
#include "core/vl_event.h"

class VLEventCenter : public Singleton<VLEventCenter> {
public:
    using ParamAction = Delegate<void(const std::any&)>;

    // Duplicates are ignored.
    void AddListener(const std::string& eventName, const Action& listener);
    void AddListener(const std::string& eventName, const ParamAction& listener);
    void RemoveListener(const std::string& eventName, const Action& listener);
    void RemoveListener(const std::string& eventName, const ParamAction& listener);
    // Synchronous without a delay. A delayed event goes to the listeners registered when it is delivered.
    void PostEvent(const std::string& eventName, float delay = 0);
    void PostEvent(const std::string& eventName, const std::any& param, float delay);

private:
    std::unordered_map<std::string, VLEvent<>> _listeners;
    std::unordered_map<std::string, VLEvent<const std::any&>> _paramListeners;
};
