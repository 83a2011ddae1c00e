// Where reports go: named events with their properties, and what is known of the player.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/data/value.h"

enum class UserChange { Set, SetOnce, Add, Remove };

class AnalyticsService {
public:
    virtual ~AnalyticsService() = default;
    virtual void Track(std::string_view event, const Value& properties) = 0;
    virtual std::string DistinctId() const = 0;  // of this install
    virtual void ChangeUser(UserChange change, std::string_view property, const Value& value) = 0;
};
std::unique_ptr<AnalyticsService> MakeAnalyticsService();
