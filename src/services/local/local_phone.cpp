#include "services/local/local_phone.h"

#include <SDL.h>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/scene/world.h"
#include "services/local/system_alert.h"
#include "services/local/system_message.h"

namespace {

class LocalPhone final : public Phone {
public:
    explicit LocalPhone(bool opensLinks) : _opensLinks(opensLinks) {}

    // There is no in-app browser here: such pages open outside too.
    bool OpenUrl(const std::string& url, bool openInApp) override {
        if (url.starts_with("market:") && !IsInstallApp("market")) return false;
        if (ServiceOption("links", "opened") == "failed") return false;
        LogDebug("opens {}{}", url.substr(0, 80), openInApp ? " in the app" : "");
        if (!_opensLinks || SDL_OpenURL(url.c_str()) == 0) return true;
        LogWarning("{} could not be opened: {}", url.substr(0, 80), SDL_GetError());
        return false;
    }
    void ShowStoreRate() override { VLAppHelper::OpenUrl(VLAppHelper::AddressOrAlert("store.url"), false); }
    void ShowStore(const std::string& appID, bool openInApp) override {
        const std::string host = VLAppHelper::AddressOrAlert("store.host");
        if (!host.empty()) OpenUrl("https://" + host + "/store/apps/details?id=" + appID, openInApp);
    }
    bool IsInstallApp(const std::string& urlScheme) override {
        return !urlScheme.empty() &&
               ("," + ServiceOption("apps", "") + ",").find("," + urlScheme + ",") != std::string::npos;
    }
    void OpenInstalledApp(const std::string& urlScheme) override {
        if (IsInstallApp(urlScheme)) LogDebug("opens the app {}", urlScheme);
    }

    bool IsSupportInAppReview() override { return Review() != "unsupported"; }
    void PrepareReview() override { LogDebug("the store's review sheet is prepared"); }
    bool TryToShowReview() override {
        LogDebug("the store's review sheet {}", Review() == "shown" ? "is shown" : "can't be shown");
        return Review() == "shown";
    }

    bool IsHapticAvailable() override { return ServiceOption("haptics", "off") == "on"; }
    void HapticOccurred(VLHapticStyle style) override { LogDebug("haptic feedback {}", int(style)); }

    void ScanFile(const std::string& folder) override { LogDebug("the gallery scans {}", folder); }

    void ShowMessage(const std::string& message) override {
        LogDebug("message: {}", message);
        if (_message) _message->Destroy();
        _message = Assets::Make("View/SystemMessage", World::Resident());
        if (_message) _message->Get<SystemMessage>()->SetText(message);
    }
    void ShowAlert(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
                   std::function<void(int)> pressed) override {
        if (_alert) _alert->Destroy();
        _alert = ServicePage::Open("View/SystemAlert");
        if (_alert)
            _alert->Get<SystemAlert>()->Show(title, message,
                                             buttons.empty() ? std::vector{GetString("Alert.OK")} : buttons, pressed);
    }

private:
    static std::string Review() { return ServiceOption("review", "unsupported"); }
    const bool _opensLinks;
    Ref<Node> _message, _alert;
};

}  // namespace

std::unique_ptr<Phone> MakeLocalPhone(bool opensLinks) {
    return std::make_unique<LocalPhone>(opensLinks);
}
