/*
 * Delivers named events to listeners in two separate maps, one for plain listeners and one for
 * those that take a std::any. A post reaches only the map of its own overload. Without a delay it
 * runs the listeners before returning, on the caller's thread; with one, they run later on the
 * main thread.
 */
#include "core/unused/vl_event_center.h"

#include "core/vl_thread.h"

namespace {

// A name stays in the map only while it has listeners.
template <class Map, class Listener>
void Add(Map& map, const std::string& name, const Listener& listener) {
    // Checked first because map[name] creates the entry, which would then stay without a listener.
    if (!name.empty() && listener) map[name].AddListener(listener);
}

template <class Map, class Listener>
void Remove(Map& map, const std::string& name, const Listener& listener) {
    const auto known = map.find(name);
    if (known == map.end()) return;
    known->second.RemoveListener(listener);
    if (known->second.IsEmpty()) map.erase(known);
}

template <class Map, class... A>
void Deliver(const Map& map, const std::string& name, const A&... values) {
    // Uses find, so that posting a name nobody listens to adds no entry.
    const auto known = map.find(name);
    if (known != map.end()) known->second.Run(values...);
}

}  // namespace

void VLEventCenter::AddListener(const std::string& eventName, const Action& listener) {
    Add(_listeners, eventName, listener);
}
void VLEventCenter::AddListener(const std::string& eventName, const ParamAction& listener) {
    Add(_paramListeners, eventName, listener);
}
void VLEventCenter::RemoveListener(const std::string& eventName, const Action& listener) {
    Remove(_listeners, eventName, listener);
}
void VLEventCenter::RemoveListener(const std::string& eventName, const ParamAction& listener) {
    Remove(_paramListeners, eventName, listener);
}

void VLEventCenter::PostEvent(const std::string& eventName, float delay) {
    if (delay <= 0) return Deliver(_listeners, eventName);
    // The name is copied because the caller's string may be gone by then. Listeners are looked up
    // when the delay ends, so one added meanwhile is called and one removed is not.
    VLThread::RunOnMainThread({this, [this, eventName] { Deliver(_listeners, eventName); }}, delay);
}

void VLEventCenter::PostEvent(const std::string& eventName, const std::any& param, float delay) {
    if (delay <= 0) return Deliver(_paramListeners, eventName, param);
    // The std::any is copied too, so listeners get the value as it was when posted.
    VLThread::RunOnMainThread({this, [this, eventName, param] { Deliver(_paramListeners, eventName, param); }}, delay);
}
