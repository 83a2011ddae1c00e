// The program's phases. wiring.cpp lists the steps of each.
#pragma once
#include <vector>

#include "engine/scene/routine.h"

enum class SceneType;

enum class AppPhase {
    SplashStart,         // records are loaded, nothing is seen yet
    OnDataReadyOK,       // texts are there too
    ToHome,              // the curtain is closed on the way from a level
    EnterHomepage,       // its scene has started
    ReadyLeaveHomepage,  // for a level; the scene is still there
    EnterGame,
    ReadyLeaveGame,
    TryPrepareBaseRes,  // at home and in a level: preloads what will soon be opened
};

namespace AppLifeCycle {

std::vector<void (*)()>& Steps(AppPhase phase);
void Enter(AppPhase phase);  // calls its steps in order

// What a scene needs before it opens, loaded one after the other while the splash is seen or the curtain closed.
std::vector<Routine (*)()>& LoadSteps(SceneType scene);
Routine LoadFor(SceneType scene);

}  // namespace AppLifeCycle
