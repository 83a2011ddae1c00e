// Interface of the remote configuration SDK (see sdk.h). Every value is a string.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/value.h"

class RemoteConfigService {
public:
    enum class FetchStatus { Success, Failure, Pending };
    static constexpr std::string_view Available = "Available";

    virtual ~RemoteConfigService() = default;
    virtual void CheckDependencies(std::function<void(std::string status)> done) = 0;  // Available, or the error
    virtual void SetDefaults(const Value& defaults, std::function<void()> done) = 0;
    // Values fetched more recently than this are not fetched again. Null: the service's own limit.
    virtual void Fetch(std::optional<int> cacheHours, std::function<void()> done) = 0;
    virtual FetchStatus LastFetchStatus() const = 0;
    virtual void Activate(std::function<void()> done) = 0;
    virtual std::string GetValue(std::string_view key) const = 0;  // the activated value, else the default, else ""
};
