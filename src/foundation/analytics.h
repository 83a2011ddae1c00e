// Reports of how the game is played: ReportEvent("qz_coins_bonus", {{"bonus_scene", 3}, {"coins", 100}}). The services
// pass them on.
#pragma once
#include <string_view>

#include "engine/data/value.h"

void ReportEvent(std::string_view name, Value::Map properties);
void ReportUser(std::string_view property, Value value);  // what is known of the player; none: no more

class ReportListener {
public:
    virtual ~ReportListener() = default;
    virtual void OnEvent(std::string_view name, const Value& properties) = 0;
    virtual void OnUser(std::string_view property, const Value& value) = 0;
};
void ListenToReports(ReportListener* listener);  // none: nobody
