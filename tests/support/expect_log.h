// Captures the log during tests. An error fails its test unless `Logged` or `TakeErrors` consumes it.
#pragma once
#include <string>
#include <vector>

void WatchLog();
void ForgetLog();
std::vector<std::string> TakeErrors();
// Whether this test logged a line containing `text`. Consumes the line, so that an expected error doesn't fail the
// test.
bool Logged(const std::string& text);
