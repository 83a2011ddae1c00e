// Composes the support mail as a "mailto:" link, for platforms without a mail sheet of their own.
#pragma once
#include <string>

namespace EmailHelper {

std::string GetMailTitle();
std::string GetMailContent();
std::string MyEscapeURL(const std::string& text);  // percent-encoding; a space is "%20"
void SendEmail();

}  // namespace EmailHelper
