#include "ui/settings/email_helper.h"

#include "core/phone.h"
#include "core/platform_facts.h"
#include "engine/base/log.h"
#include "foundation/i18n.h"
#include "foundation/neighbours.h"

namespace EmailHelper {

std::string GetMailTitle() {
    return fmt::format("{} android V:{} {}", I18N::GetValue("^game_name"), Platform().version,
                       I18N::GetValue("^support_app"));
}

std::string GetMailContent() {
    const PlatformFacts& facts = Platform();
    std::string content = fmt::format("{}\n\n\n\n\n{:-<22}\n{}\n", I18N::GetValue("^support_message"), "",
                                      I18N::GetValue("^support_message_keep"));
    const std::pair<const char*, std::string> lines[] = {{"^support_app_name", facts.productName},
                                                         {"^support_app_version", facts.version},
                                                         {"^support_device", facts.model},
                                                         {"^support_device_version", facts.system}};
    for (const auto& [key, value] : lines) content += I18N::GetValue(key) + value + "\n";
    return content + "UID:" + Neighbours::supportCode() + "\n";
}

void SendEmail() {
    const std::string address = VLAppHelper::AddressOrAlert("support.address");
    if (address.empty()) return;
    if (!VLAppHelper::ShowEmail(address, GetMailTitle(), GetMailContent())) LogError("SendEmail[E]:!!!");
}

}  // namespace EmailHelper
