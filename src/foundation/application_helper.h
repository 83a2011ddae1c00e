// Application-level actions: quit, open the store or web site, write to support.
#pragma once
#include <string>

namespace ApplicationHelper {

// Save folder of old installs, still used by the editors. The path found at the first launch is stored and reused
// while it exists.
std::string PersistentDataPath();

void Initialized();  // silences the console's debug lines
void Quit();
void ShowStoreRate();
void ShowContactEmail();                    // prefilled with version and device info
void ShowWebPage(const std::string& path);  // "/TermsOfUse.html" of the product's site

// Not called by the game
void GotoGooglePraise();  // the store's app, or else its web page

}  // namespace ApplicationHelper
