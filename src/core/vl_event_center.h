// Events by name, for what has no id in EventDefine. The two kinds of listeners of a name don't hear each other's
// posts.
#pragma once
#include <any>
#include <string>
#include <unordered_map>

#include "core/singleton.h"
#include "core/vl_event.h"

class VLEventCenter : public Singleton<VLEventCenter> {
public:
    using ParamAction = Delegate<void(const std::any&)>;

    // One that is there already isn't added again.
    void AddListener(const std::string& eventName, const Action& listener);
    void AddListener(const std::string& eventName, const ParamAction& listener);
    void RemoveListener(const std::string& eventName, const Action& listener);
    void RemoveListener(const std::string& eventName, const ParamAction& listener);
    // At once, or after so many seconds; then to those who listen at that time.
    void PostEvent(const std::string& eventName, float delay = 0);
    void PostEvent(const std::string& eventName, const std::any& param, float delay);

private:
    std::unordered_map<std::string, VLEvent<>> _listeners;
    std::unordered_map<std::string, VLEvent<const std::any&>> _paramListeners;
};
