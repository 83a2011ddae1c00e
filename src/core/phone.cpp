/*
 * Passes requests for operating system services to one Phone object, which a singleton owns. Until
 * SetPhone replaces it, this is the base class, so calls do nothing and questions are answered
 * with false. A few calls do more than forward: links are filtered by scheme, mail text is
 * escaped, the haptics answer is cached, and alerts route the pressed button back to the main
 * thread.
 */
#include "core/phone.h"

#include <algorithm>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "core/string_util.h"
#include "core/vl_language.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"

namespace {

struct Bridge : Singleton<Bridge> {
    std::unique_ptr<Phone> phone = std::make_unique<Phone>();
    VLHapticStatus haptics = VLHapticStatus::Unknow;
};

Phone& ThePhone() {
    return *Bridge::Instance().phone;
}

}  // namespace

std::string Phone::GetString(const std::string& key) {
    return VLLocalizedString::GetStringThreadSafe(key);
}

void SetPhone(std::unique_ptr<Phone> phone) {
    Bridge::Instance().phone = std::move(phone);
    // The cached answer came from the previous phone, so the next IsAvailable must ask the new
    // one.
    Bridge::Instance().haptics = VLHapticStatus::Unknow;
}

bool VLAppHelper::OpenUrl(const std::string& url, bool openInApp) {
    constexpr const char* Schemes[] = {"https://", "http://", "mailto:", "market://"};
    return std::ranges::any_of(Schemes, [&](const char* scheme) { return url.starts_with(scheme); }) &&
           ThePhone().OpenUrl(url, openInApp);
}

bool VLAppHelper::ShowEmail(const std::string& address, const std::string& title, const std::string& content) {
    // Escaping keeps a "&" in the texts from starting a new mail field: the title "Tea & cake" is
    // sent as "Tea%20%26%20cake". The address goes in unescaped.
    return OpenUrl("mailto:" + address + "?subject=" + StringUtil::MyEscapeURL(title) +
                       "&body=" + StringUtil::MyEscapeURL(content),
                   false);
}

void VLAppHelper::ShowStoreRate() {
    ThePhone().ShowStoreRate();
}
void VLAppHelper::ShowStore(const std::string& appID, bool openInApp) {
    ThePhone().ShowStore(appID, openInApp);
}
bool VLAppHelper::IsInstallApp(const std::string& urlScheme) {
    return ThePhone().IsInstallApp(urlScheme);
}
void VLAppHelper::OpenInstalledApp(const std::string& urlScheme) {
    ThePhone().OpenInstalledApp(urlScheme);
}
void VLAppHelper::ScanFile(const std::string& folder) {
    ThePhone().ScanFile(folder);
}

std::string VLAppHelper::AddressOrAlert(const char* setting) {
    const std::string address = ServiceSettings().Text(setting);
    if (address.empty()) {
        LogWarning("\"{}\" is not set in Config/Services.json", setting);
        VLSystemAlert::ShowAlert(Platform().productName, VLLocalizedString::Localized("Alert.NoAddress"),
                                 VLLocalizedString::Localized("Alert.OK"));
    }
    // Still empty after the alert, so callers must check it before use.
    return address;
}

bool VLInAppReview::IsSupportInAppReview() {
    return ThePhone().IsSupportInAppReview();
}
void VLInAppReview::Prepare() {
    ThePhone().PrepareReview();
}
bool VLInAppReview::TryToShow() {
    return ThePhone().TryToShowReview();
}

bool VLHapticFeedback::IsAvailable() {
    // A reference, so that the answer below is stored in the bridge.
    VLHapticStatus& status = Bridge::Instance().haptics;
    if (status == VLHapticStatus::Unknow) {
        status = ThePhone().IsHapticAvailable() ? VLHapticStatus::Available : VLHapticStatus::Unavailable;
    }
    return status == VLHapticStatus::Available;
}
void VLHapticFeedback::HapticOccurred(VLHapticStyle style) {
    if (IsAvailable()) ThePhone().HapticOccurred(style);
}

void VLSystemMessage::ShowMessage(const std::string& message) {
    ThePhone().ShowMessage(message);
}

VLSystemAlert VLSystemAlert::ShowAlert(std::string title, std::string message, std::string button,
                                       VLSystemAlertButton::Callback buttonPressed) {
    VLSystemAlert alert = {std::move(title), std::move(message)};
    alert.AddButton(std::move(button), std::move(buttonPressed));
    alert.Show();
    return alert;
}

void VLSystemAlert::AddButton(std::string title, VLSystemAlertButton::Callback buttonPressed) {
    if (!title.empty()) Buttons.push_back({std::move(title), std::move(buttonPressed)});
}

const VLSystemAlertButton* VLSystemAlert::GetButton(int index) const {
    // A negative index turns into a huge size_t, so the one comparison rejects both ends: with two
    // buttons, -1 and 2 give nullptr. The pointer is into Buttons and is valid only until that
    // list changes.
    return size_t(index) < Buttons.size() ? &Buttons[size_t(index)] : nullptr;
}

void VLSystemAlert::Show() const {
    std::vector<std::string> titles;
    for (const VLSystemAlertButton& button : Buttons) titles.push_back(button.Title);
    // The lambda holds a copy because the press can come after this alert is gone. It may arrive
    // on any thread, so it only queues the callback for the main one; an index without a button is
    // dropped there.
    ThePhone().ShowAlert(Title, Message, titles, [alert = *this](int index) {
        VLThreadReal::RunOnMainThread([alert, index] {
            if (const VLSystemAlertButton* button = alert.GetButton(index)) button->callback(alert, *button);
        });
    });
}
