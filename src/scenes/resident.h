// Owns the scene loaders for the whole session.
#pragma once
#include "core/singleton.h"
#include "scenes/game_loader.h"
#include "scenes/neighbours.h"

struct Resident : Singleton<Resident> {
    const std::unique_ptr<ILoader> MainLoader = Neighbours::makeMainLoader();  // home/main_loader.h
    ::GameLoader GameLoader;
};
