// What the program as a whole can do: quit, send the player to the store, write to us.
#pragma once
#include <string>

namespace ApplicationHelper {

// Where old installs saved, and where the editors still do. The folder found on the first run is kept for ever.
std::string PersistentDataPath();

void Initialized();  // silences the console's debug lines
void Quit();
void ShowStoreRate();
void GotoGooglePraise();                    // the store's app, or else its web page
void ShowContactEmail();                    // with what helps us to answer
void ShowWebPage(const std::string& path);  // "/TermsOfUse.html" of the product's site

}  // namespace ApplicationHelper
