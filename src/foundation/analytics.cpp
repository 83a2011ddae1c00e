#include "foundation/analytics.h"

#include <utility>

namespace {

ReportListener* Listener = nullptr;
std::vector<std::pair<std::string, Value>> Early;  // events from before there was one: damaged files above all

}  // namespace

void ReportEvent(std::string_view name, Value::Map properties) {
    constexpr size_t MostEarly = 20;
    if (Listener) {
        Listener->OnEvent(name, std::move(properties));
    } else if (Early.size() < MostEarly) {
        Early.emplace_back(name, std::move(properties));
    }
}

void ReportUser(std::string_view property, Value value) {
    if (Listener) Listener->OnUser(property, value);
}

void ListenToReports(ReportListener* listener) {
    Listener = listener;
    for (const auto& [name, properties] : std::exchange(Early, {})) {
        if (listener) listener->OnEvent(name, properties);
    }
}
