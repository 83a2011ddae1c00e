// Composes the support mail as a "mailto:" link, for platforms without a mail sheet of their own.
#pragma once
#include <string>

namespace EmailHelper {

std::string GetMailTitle();
std::string GetMailContent();

// Not called by the game
void SendEmail();

}  // namespace EmailHelper
