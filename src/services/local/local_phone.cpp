#include "services/local/local_phone.h"

#include <SDL.h>

#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "services/service_page.h"

namespace {

// Counts real time: it may lie over a page that stops the game.
class SystemMessage final : public Component {
public:
    void SetText(const std::string& message) { _text->SetText(message); }
    void OnFrame() override {
        constexpr double Life = 2.5, Fade = 0.2;
        _age += GameTime().unscaledDelta;
        _bar->SetAlpha(float(std::clamp(std::min(_age, Life - _age) / Fade, 0., 1.)));
        if (_age >= Life) node->Destroy();
    }

private:
    Part<Node> _bar{this, "Bar"};
    Part<Text> _text{this, "Bar/Text"};
    double _age = 0;
};
const Registered<SystemMessage> SystemMessageClass("SystemMessage");

class SystemAlert final : public ServicePage {
public:
    void Show(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
              const std::function<void(int)>& pressed) {
        _title->SetText(title);
        _message->SetText(message);
        for (int index = 0; index < int(buttons.size()); index++) {
            const Ref<Node> button = _button->Copy(_button->Parent());
            button->SetName("Button" + std::to_string(index));
            button->Find("Label")->Get<Text>()->SetText(buttons[size_t(index)]);
            button->SetOn(true);
            button->Get<Button>()->onClick.Add({this, [this, pressed, index] {
                                                    Close();
                                                    pressed(index);
                                                }});
        }
    }
    bool OnEscapeClick() override {
        Close();
        return true;
    }

private:
    Part<Text> _title{this, "Box/Title/Text"}, _message{this, "Box/Message"};
    Part<Node> _button{this, "Box/Buttons/Button"};
};
const Registered<SystemAlert> SystemAlertClass("SystemAlert");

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
