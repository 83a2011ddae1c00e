#include "core/phone.h"

#include <SDL.h>

#include <algorithm>

#include "core/string_util.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"

Phone& ThePhone() {
    static Phone phone;
    return phone;
}

bool OpenLinkOutside(const std::string& url) {
    if (SDL_OpenURL(url.c_str()) == 0) return true;
    LogWarning("{} could not be opened: {}", url.substr(0, 80), SDL_GetError());
    return false;
}

bool VLAppHelper::OpenUrl(const std::string& url, bool) {
    constexpr const char* Kinds[] = {"https://", "http://", "mailto:"};
    if (std::ranges::none_of(Kinds, [&](const char* kind) { return url.starts_with(kind); })) return false;
    LogDebug("opens {}", url.substr(0, 80));
    return !ThePhone().openLink || ThePhone().openLink(url);
}

void VLAppHelper::ShowEmail(const std::string& address, const std::string& title, const std::string& content) {
    OpenUrl(
        "mailto:" + address + "?subject=" + StringUtil::UrlEncoded(title) + "&body=" + StringUtil::UrlEncoded(content),
        false);
}

void VLAppHelper::ShowStoreRate() {
    if (!OpenUrl(ServiceSettings().Text("store.url"), false)) LogDebug("there is no store page to rate the game on");
}

bool VLInAppReview::IsSupportInAppReview() {
    return ThePhone().reviews;
}
void VLInAppReview::Prepare() {}
bool VLInAppReview::TryToShow() {
    if (ThePhone().reviews) LogDebug("the store's review sheet is shown");
    return ThePhone().reviews;
}

void VLSystemMessage::ShowMessage(const std::string& message) {
    LogDebug("message: {}", message);
}
