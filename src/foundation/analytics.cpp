#include "foundation/analytics.h"

namespace {

ReportListener* Listener = nullptr;

}  // namespace

void ReportEvent(std::string_view name, Value::Map properties) {
    if (Listener) Listener->OnEvent(name, std::move(properties));
}

void ReportUser(std::string_view property, Value value) {
    if (Listener) Listener->OnUser(property, value);
}

void ListenToReports(ReportListener* listener) {
    Listener = listener;
}
