// App life cycle: phases from start-up through scene changes. wiring.cpp lists the steps of each.
#pragma once
#include <vector>

#include "engine/scene/routine.h"

enum class SceneType;

enum class AppPhase {
    SplashStart,         // saves are loaded, nothing is on screen yet
    OnDataReadyOK,       // texts are loaded too
    ToHome,              // leaving a level, behind the closed curtain
    EnterHomepage,       // the home scene has started
    ReadyLeaveHomepage,  // about to leave the home; its scene still exists
    EnterGame,
    ReadyLeaveGame,
    TryPrepareBaseRes,  // at home and in a level: preloads assets that are needed soon
};

namespace AppLifeCycle {

std::vector<void (*)()>& Steps(AppPhase phase);
void Enter(AppPhase phase);  // calls its steps in order

// Coroutines that load a scene's assets. LoadFor awaits them in order, behind the splash screen or the curtain.
std::vector<Routine (*)()>& LoadSteps(SceneType scene);
Routine LoadFor(SceneType scene);

}  // namespace AppLifeCycle
