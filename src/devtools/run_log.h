// The log of a run among the developer tools, kept in "runtime.log", and error reports. Each error and an unhandled
// exception go to the log server, if there is one: the services "log.host" and "log.port" (8100).
#pragma once
#include <string>

namespace FileLog {

void Begin();
std::string GetLog();  // empty when the file can't be read

}  // namespace FileLog
