// Interface of the analytics SDK (see sdk.h). Values are numbers, booleans or date-times. A date-time is a string:
// "2026-03-01 09:00:00" in local time, or with a trailing "Z" in UTC.
#pragma once
#include <string>
#include <string_view>

#include "engine/data/value.h"

enum class UserChange { Set, SetOnce, Add, Remove };

class AnalyticsService {
public:
    virtual ~AnalyticsService() = default;
    virtual void Start(const std::string& appId, const std::string& receiver) = 0;
    virtual void EnableLog(bool isOn) = 0;
    virtual void EnableAutoTrack(bool isOn) = 0;
    virtual void Track(std::string_view event, const Value& properties) = 0;
    virtual void ChangeUser(UserChange change, std::string_view property, const Value& value) = 0;
    virtual std::string DistinctId() const = 0;  // of this install
};
