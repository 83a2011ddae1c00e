// What scripts can ask of the services, and change about them.
#include "driver.h"
#include "engine/data/value.h"
#include "engine/platform/files.h"
#include "services/remote_values.h"

namespace {

std::string WhyNotReported(Arguments& arguments) {
    const std::string name = arguments.Word(),
                      all = ReadFile(ProgramFolders().documents + "/reports.jsonl").value_or("");
    const size_t found = all.rfind("{\"time\":", all.rfind("\"event\":\"" + name + "\""));
    if (found == all.npos) return "there was no such report";
    const Value report = ParseJson(std::string_view(all).substr(found, all.find('\n', found) - found));
    if (arguments.IsEmpty()) return "";
    const std::string property = arguments.Word(), value = PrintJson(report["properties"][property]);
    return value == arguments.Word() ? "" : fmt::format("{} is {}", property, value);
}

void SetRemote(Arguments& arguments) {
    const std::string key = arguments.Word();
    SetRemoteValue(key, arguments.Word());
}

const DriveCondition report("report", "NAME [PROPERTY VALUE]", WhyNotReported);
const DriveCommand remote("remote", "KEY VALUE", SetRemote);

}  // namespace
