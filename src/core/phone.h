// What the system does for the game: links, mails, the store, its review sheet, short messages.
#pragma once
#include <functional>
#include <string>

// Whoever starts the program says what there is. As it stands, links are only logged: so tests and driven runs open
// nothing.
struct Phone {
    std::function<bool(const std::string& url)> openLink;
    bool reviews = false;  // without a review sheet the game asks with popups of its own
};
Phone& ThePhone();
bool OpenLinkOutside(const std::string& url);  // in the system's browser or mail program, without a shell

namespace VLAppHelper {

// Answers whether it could be opened: only web pages and mails can. Pages inside the app open outside too.
bool OpenUrl(const std::string& url, bool openInApp);
void ShowEmail(const std::string& address, const std::string& title, const std::string& content);
void ShowStoreRate();

}  // namespace VLAppHelper

namespace VLInAppReview {

bool IsSupportInAppReview();
void Prepare();    // some seconds before it is shown
bool TryToShow();  // answers whether it was shown

}  // namespace VLInAppReview

namespace VLSystemMessage {

void ShowMessage(const std::string& message);

}  // namespace VLSystemMessage

namespace VLDeviceHelper {

constexpr int Market = 100;  // the store that this build is for, in the numbers of the analytics

}  // namespace VLDeviceHelper
