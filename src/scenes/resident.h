// Owns the scene loaders for the whole session.
#pragma once
#include "core/singleton.h"
#include "foundation/neighbours.h"
#include "scenes/game_loader.h"

struct Resident : Singleton<Resident> {
    const std::unique_ptr<ILoader> MainLoader = AskNeighbours().makeMainLoader();  // home/main_loader.h
    ::GameLoader GameLoader;
};
