#include "tutorial/install.h"

#include "foundation/neighbours.h"
#include "tutorial/guide_game_data.h"
#include "tutorial/guide_main_data.h"

void InstallTutorial() {
    AskNeighbours().makeLevelHost = [] { return std::make_unique<GuideGameData>(); };
    AskNeighbours().hasLevelGuide = [] { return Host().IsHaveGuide(); };
    AskNeighbours().isHomeGuideUp = [] { return GuideMainData::IsHaveGuide; };
}
