// Session log and error reporting. With the developer tools on, the log is written to "runtime.log". Logged errors and
// unhandled exceptions are uploaded to the log server, if Services.json names one ("log.host").
#pragma once
#include <string>

namespace FileLog {

void Begin();
std::string GetLog();  // empty when the file can't be read

}  // namespace FileLog
