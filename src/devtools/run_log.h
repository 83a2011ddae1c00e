// What the program has logged in this run, as long as it runs among the developer tools, or has a log server. That one
// gets each error as it happens: the service "log.host".
#pragma once
#include <string>

namespace RunLog {

void Begin();
std::string Text();

}  // namespace RunLog
