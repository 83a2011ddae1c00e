#include "tutorial/install.h"

#include "foundation/neighbours.h"
#include "tutorial/guide_game_data.h"
#include "tutorial/guide_main_view.h"

void InstallTutorial() {
    AskNeighbours().makeLevelHost = [] { return std::make_unique<GuideGameData>(); };
    AskNeighbours().hasLevelGuide = [] { return Hosts().level->IsHaveGuide(); };
    AskNeighbours().isHomeGuideUp = [] { return bool(GuideMainView::Instance); };
}
