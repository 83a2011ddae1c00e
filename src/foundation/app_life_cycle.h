// The program's phases, and what the rooms do in each. A room joins in from its own .cpp, smaller numbers come first:
//     const AppHook closeOldRace(AppPhase::DataReady, 50, [] { ... });
#pragma once
#include "engine/scene/routine.h"

enum class SceneType;

enum class AppPhase {
    SplashStart,  // records are loaded, nothing is seen yet. 10 reports of the launch, 20 remote values
    DataReady,    // texts are there too. 20 tasks of the area, 30 the player's version, 40 guide, 50 old race
    ToHome,       // the curtain is closed on the way from a level
    EnterHome,    // its scene has started. 10 to 50 pictures to come, 60 ads, 90 popups that open by themselves
    LeaveHome,    // for a level; the scene is still there
    EnterLevel,
    LeaveLevel,
    Prepare,  // at home and in a level: loads beside the frame what will soon be opened
};

struct AppHook {
    AppHook(AppPhase phase, int order, void (*call)());
};

// What a scene needs before it opens, one after the other, while the splash is seen or the curtain closed.
struct LoadStep {
    LoadStep(SceneType scene, int order, Routine (*load)());
};

namespace AppLifeCycle {

void Enter(AppPhase phase);
Routine LoadFor(SceneType scene);

}  // namespace AppLifeCycle
