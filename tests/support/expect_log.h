#pragma once
#include <string>
#include <vector>

void WatchLog();
void ForgetLog();
std::vector<std::string> TakeErrors();
// Whether a line with these words was logged in this test. It takes the line, so that an expected error fails nothing.
bool Logged(const std::string& words);
