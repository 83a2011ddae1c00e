// Script commands and conditions for analytics and remote configuration.
#include <sstream>

#include "driver.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "services/local/local_sdks.h"
#include "session.h"

namespace {

// Reads the file anew on each call, one JSON value per line in file order, and a missing file
// gives no reports. The positions matter, since Forget stores a count of them.
std::vector<Value> Reports() {
    std::istringstream lines(ReadFile(ProgramFolders().documents + "/reports.jsonl").value_or(""));
    std::vector<Value> reports;
    for (std::string line; std::getline(lines, line);) reports.push_back(ParseJson(line));
    return reports;
}

// Strings may be written without JSON quotes, since the script parser strips quotes.
std::string WhyNot(const std::string& name, const Value& value, const std::string& wanted) {
    const bool isSame = PrintJson(value) == wanted || (value.IsText() && value.Text() == wanted);
    return isSame ? "" : fmt::format("{} is {}", name, PrintJson(value));
}

// Only the newest event of that name since the last `forget` is compared; an older one with the
// wanted value doesn't help.
std::string WhyNotReported(Arguments& arguments) {
    const std::string name = arguments.Word(), property = arguments.IsEmpty() ? "" : arguments.Word();
    const std::string wanted = property.empty() ? "" : arguments.Word();
    const std::vector<Value> reports = Reports();
    // Counts down and stops at the forgotten ones: with 5 reports and 3 forgotten, it visits 4 and
    // 3. With no reports the body never runs.
    for (size_t i = reports.size(); i-- > Session::Get().forgottenReports;) {
        if (reports[i]["event"].Text() != name) continue;
        return property.empty() ? "" : WhyNot(property, reports[i]["properties"][property], wanted);
    }
    return fmt::format("no analytics event {} was sent", name);
}

// Replays the changes of the property from the first report on, forgotten or not, since its value
// is the sum of them: "set" 3 and "add" 2 give 5. After "remove" the value is null, so "set_once"
// works again.
std::string WhyNotUser(Arguments& arguments) {
    const std::string property = arguments.Word();
    Value value;
    for (const Value& report : Reports()) {
        if (report["property"].Text() != property) continue;
        const std::string change = report["user"].Text();
        if (change == "set" || (change == "set_once" && value.IsNull())) value = report["value"];
        if (change == "add") value = ParseJson(fmt::format("{}", value.Real() + report["value"].Real()));
        if (change == "remove") value = {};
    }
    return WhyNot(property, value, arguments.Word());
}

void Forget(Arguments&) {
    // Nothing is deleted from the file; the reports so far are skipped by their number.
    Session::Get().forgottenReports = Reports().size();
    Session::Get().ForgetLogAndSounds();
}

void SetRemote(Arguments& arguments) {
    RequireStarted();
    // The key is taken first in its own statement, as the order of evaluation inside the call
    // below isn't fixed.
    const std::string key = arguments.Word();
    SetRemoteValue(key, arguments.Word());
}

const DriveCondition report("report", "NAME [PROPERTY VALUE]", WhyNotReported);
const DriveCondition user("user", "PROPERTY VALUE", WhyNotUser);
const DriveCommand forget("forget", "", Forget);
const DriveCommand remote("remote", "KEY VALUE", SetRemote);

}  // namespace
