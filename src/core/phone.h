// Operating system services: URLs, mail, store page, in-app review, toasts, alerts, haptics.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/delegate.h"

enum class VLHapticStyle { Button = 1, Light };
enum class VLHapticStatus { Unknow, Available, Unavailable };
enum class VLPlatform { Unknow, Android = 100, iOS = 200, PC = 300 };
enum class VLMarket { Unknow, GooglePlay = 100, AppGallery = 101, AppStore = 200 };
enum class VLDevice { Unknow, AndroidPhone = 100, iPhone = 200, iPad = 201 };

// Platform interface. The defaults do nothing; services/local/local_phone.h is the desktop stand-in.
class Phone {
public:
    virtual ~Phone() = default;
    virtual bool OpenUrl(const std::string& /*url*/, bool /*openInApp*/) { return false; }
    virtual void ShowStoreRate() {}
    virtual void ShowStore(const std::string& /*appID*/, bool /*openInApp*/) {}
    virtual bool IsInstallApp(const std::string& /*urlScheme*/) { return false; }
    virtual void OpenInstalledApp(const std::string& /*urlScheme*/) {}
    virtual bool IsSupportInAppReview() { return false; }
    virtual void PrepareReview() {}
    virtual bool TryToShowReview() { return false; }
    virtual bool IsHapticAvailable() { return false; }
    virtual void HapticOccurred(VLHapticStyle) {}
    virtual void ScanFile(const std::string& /*folder*/) {}
    virtual void ShowMessage(const std::string&) {}
    // `pressed` gets the button's index, on any thread.
    virtual void ShowAlert(const std::string& /*title*/, const std::string& /*message*/,
                           const std::vector<std::string>& /*buttons*/, std::function<void(int)> /*pressed*/) {}

protected:
    static std::string GetString(const std::string& key);  // a localised framework text; thread-safe
};
void SetPhone(std::unique_ptr<Phone> phone);  // kept until FreeSingletons

namespace VLAppHelper {

bool OpenUrl(const std::string& url, bool openInApp);  // web pages, mail and store links only
bool ShowEmail(const std::string& address, const std::string& title, const std::string& content);
void ShowStoreRate();
void ShowStore(const std::string& appID, bool openInApp);
void ScanFile(const std::string& folder);  // the phone's gallery then shows the new pictures in it
// Returns an address from Config/Services.json. If it is empty, shows the player an alert.
std::string AddressOrAlert(const char* setting);

// Not called by the game
bool IsInstallApp(const std::string& urlScheme);
void OpenInstalledApp(const std::string& urlScheme);

}  // namespace VLAppHelper

namespace VLInAppReview {

bool IsSupportInAppReview();
void Prepare();    // call a few seconds before TryToShow
bool TryToShow();  // true if it was shown

}  // namespace VLInAppReview

namespace VLHapticFeedback {

// Not called by the game
bool IsAvailable();  // cached at the first call
void HapticOccurred(VLHapticStyle style);

}  // namespace VLHapticFeedback

namespace VLSystemMessage {

void ShowMessage(const std::string& message);  // a toast

}  // namespace VLSystemMessage

namespace VLDeviceHelper {

constexpr VLMarket Market = VLMarket::GooglePlay;  // the store that this build is for

}  // namespace VLDeviceHelper

struct VLSystemAlert;
struct VLSystemAlertButton {
    using Callback = Delegate<void(const VLSystemAlert&, const VLSystemAlertButton&)>;
    std::string Title;
    Callback callback;
};

struct VLSystemAlert {
    std::string Title, Message;
    std::vector<VLSystemAlertButton> Buttons;

    static VLSystemAlert ShowAlert(std::string title, std::string message, std::string button,
                                   VLSystemAlertButton::Callback buttonPressed = {});
    void AddButton(std::string title, VLSystemAlertButton::Callback buttonPressed = {});  // ignored without a title
    const VLSystemAlertButton* GetButton(int index) const;
    void Show() const;  // callbacks run on the main thread, with a copy of the alert
};
