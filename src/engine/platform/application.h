// How the program runs: in a window, or driven by a script. The game is the same in both.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"

struct Application {
    std::string title, folder;  // the name of the folder in which it saves
    void (*start)();            // sets up the game and asks for its first scene
    // Saves what is open and forgets all that the scenes don't hold: a driven program may start again.
    void (*stop)();
};
int RunApplication(int count, char** words, const Application& application);

// What it was called with, a link to open perhaps.
const std::vector<std::string>& ApplicationArguments();
bool IsDriven();                          // by a script: everything is to be the same on every machine
void QuitApplication(bool quits = true);  // after this frame
void FailApplication();                   // quits with an exit code that says so; log why first
bool IsQuitting();
// Called with true when nobody sees the program any more, with false when somebody does again. No frames between.
Listeners<bool>& OnApplicationPause();

// --- For who runs it in another way than in a window
using ApplicationShell = int (*)(const Application& application);
void SetApplicationShell(ApplicationShell shell);
int RunInWindow(const Application& application);

// How the stand-ins of services behave: ServiceOption("ads.video", "watched").
std::string ServiceOption(std::string_view key, std::string otherwise);
void SetServiceOption(std::string_view key, std::string value);
