// The app analytics SDK (see foundation/sdk.h), which receives ad revenue. Parameters are texts or numbers.
#pragma once
#include <string_view>

#include "engine/data/value.h"

class AppAnalytics {
public:
    // The service's predefined names.
    static constexpr const char* EventAdImpression = "ad_impression";
    static constexpr const char *ParameterValue = "value", *ParameterCurrency = "currency",
                                *ParameterAdPlatform = "ad_platform", *ParameterAdSource = "ad_source",
                                *ParameterAdFormat = "ad_format", *ParameterAdUnitName = "ad_unit_name";

    virtual ~AppAnalytics() = default;
    virtual void LogEvent(std::string_view name, const Value::Map& parameters) = 0;
};
