// Captures analytics events and user properties in tests.
#pragma once
#include <map>

#include "foundation/analytics/analytics_service.h"
#include "foundation/analytics/ta_manager.h"

// Starts analytics and records what is sent while it exists. After a restart call Attach again.
class RecordedReports {
public:
    RecordedReports() { Attach(); }
    ~RecordedReports() { TAManager::SetService(nullptr); }
    void Attach() {
        TAManager::SetService(std::make_unique<Recorder>(*this));
        TAManager::Init();
    }
    // The properties of the last event with this name, or the value of this user property; null if it was never sent.
    const Value& operator[](const std::string& name) { return _last[name]; }
    // What was sent since the last call, one per line: "set qz_coins\nqz_level_end\n".
    std::string Take() { return std::exchange(_sent, ""); }

    std::vector<Value::Member> events;

private:
    struct Recorder final : AnalyticsService {
        explicit Recorder(RecordedReports& into) : into(into) {}
        void Start(const std::string&, const std::string&) override {}
        void EnableLog(bool) override {}
        void EnableAutoTrack(bool) override {}
        std::string DistinctId() const override { return "recorded"; }
        void Track(std::string_view event, const Value& properties) override {
            into.events.push_back({std::string(event), properties});
            Note("", event, properties);
        }
        void ChangeUser(UserChange change, std::string_view property, const Value& value) override {
            constexpr const char* Changes[] = {"set ", "set_once ", "add ", "remove "};
            Note(Changes[size_t(change)], property, value);
        }
        void Note(const char* how, std::string_view name, const Value& value) {
            into._last[std::string(name)] = value;
            into._sent.append(how).append(name).append("\n");
        }
        RecordedReports& into;
    };

    std::map<std::string, Value> _last;
    std::string _sent;
};
