#include "foundation/application_helper.h"

#include <fmt/core.h>

#include <filesystem>

#include "core/phone.h"
#include "core/platform_facts.h"
#include "core/vl_language.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "foundation/neighbours.h"

namespace ApplicationHelper {

std::string PersistentDataPath() {
    constexpr const char* Key = "vl:persistent";
    const std::string& here = ProgramFolders().persistent;
    std::string path = StoredSettings().Text(Key);
    std::error_code ignored;
    if (path != here && !std::filesystem::is_directory(path, ignored)) {  // no path yet, or the save folder has moved
        path = here;
        StoredSettings().Set(Key, path);
        StoredSettings().Flush();
    }
    return path;
}

void Initialized() {
    if (!IsDriven()) SetConsoleLevel(LogLevel::Warning);
}

void Quit() {
    QuitApplication();
}

void ShowStoreRate() {
    VLAppHelper::ShowStoreRate();
}

void GotoGooglePraise() {
    const std::string& id = Platform().package;
    if (!VLAppHelper::OpenUrl("market://details?id=" + id, false)) VLAppHelper::ShowStore(id, false);
}

void ShowContactEmail() {
    const std::string address = VLAppHelper::AddressOrAlert("support.address");
    if (address.empty()) return;
    const PlatformFacts& facts = Platform();
    const auto text = [](const char* key) { return VLLocalizedString::Localized(key); };
    std::string content = text("Support.Message") + std::string(8, '\n') + std::string(23, '-') + "\n" +
                          text("Support.MessageKeep") + "\n";
    const std::pair<const char*, std::string> lines[] = {{"Support.AppName", facts.productName},
                                                         {"Support.AppVersion", facts.version},
                                                         {"Support.Device", facts.model},
                                                         {"Support.DeviceVersion", facts.system}};
    for (const auto& [key, value] : lines) content += text(key) + " " + value + "\n";
    const std::string code = Neighbours::supportCode();
    if (!code.empty()) content += "UID:" + code + "\n";
    const std::string title = fmt::format("{} Android V{} {}", facts.productName, facts.version, text("Support"));
    if (!VLAppHelper::ShowEmail(address, title, content)) LogError("VLAppHelper ShowContactEmail fail!!!");
}

void ShowWebPage(const std::string& path) {
    const std::string site = VLAppHelper::AddressOrAlert("product.site");
    if (!site.empty()) VLAppHelper::OpenUrl(site + path, true);
}

}  // namespace ApplicationHelper
