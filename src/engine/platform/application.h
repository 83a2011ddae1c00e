// Application entry point and life cycle. The same game runs in a window or under the script driver.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"

struct Application {
    std::string title, folder;  // `folder` names the save folder
    void (*start)();            // sets up the game and requests its first scene
    // Saves pending changes and frees all state outside the scenes, so that the driver can start the game again.
    void (*stop)();
};
int RunApplication(int count, char** arguments, const Application& application);

// The command-line arguments, without the program's name. They may include a deep link.
const std::vector<std::string>& ApplicationArguments();
bool IsDriven();                          // under the script driver, where results must be deterministic
void QuitApplication(bool quits = true);  // after this frame
void FailApplication();                   // quits with a non-zero exit code; log the reason first
bool IsQuitting();
// Called with true when the app goes to the background, with false when it returns. No frames run in between.
Listeners<bool>& OnApplicationPause();

// --- For other front ends, such as the driver
using ApplicationShell = int (*)(const Application& application);
void SetApplicationShell(ApplicationShell shell);
int RunInWindow(const Application& application);

// Options of the local stand-ins for outside services: ServiceOption("ads.video", "watched").
std::string ServiceOption(std::string_view key, std::string otherwise);
void SetServiceOption(std::string_view key, std::string value);
