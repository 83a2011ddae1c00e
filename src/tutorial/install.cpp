/*
 * Fills the hooks through which other layers create a level's host and ask whether a tutorial is
 * there; each runs only when called.
 */
#include "tutorial/install.h"

#include "level/neighbours.h"
#include "scenes/neighbours.h"
#include "tutorial/guide_game_data.h"
#include "tutorial/guide_main_data.h"
#include "ui/neighbours.h"

void InstallTutorial() {
    Neighbours::makeLevelHost = [] { return std::make_unique<GuideGameData>(); };
    Neighbours::hasLevelGuide = [] { return Host().IsHaveGuide(); };
    Neighbours::isHomeGuideUp = [] { return GuideMainData::IsHaveGuide; };
}
