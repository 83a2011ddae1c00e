#include "devtools/function_mgr.h"

#include "board/game_base.h"
#include "board/game_type.h"
#include "engine/scene/component.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "level/bottom_game_ctrl.h"
#include "level/main_game.h"

namespace {

// On what lies over the board.
class LevelSwitches final : public Component {
public:
    void OnStart() override {
        if (!Cache.IsWithTools) return;
        node->Find("CollectPanel")->SetOn(FunctionMgr::CollectBall.IsOn());
        if (FunctionMgr::SkillEnergy.IsOn()) Run(FillSkills());
    }

private:
    Routine FillSkills() {
        co_await Until([] { return GameTypeMgr::Instance().StateIsPlayGame(); });
        for (const EColorType color : {EColorType::Red, EColorType::Orange, EColorType::Blue, EColorType::Green}) {
            MainGame::Instance->BottomGameTf()->Get<BottomGameCtrl>()->FillEnergy(color);
        }
    }
};
const Registered<LevelSwitches> LevelSwitchesClass("LevelSwitches");

}  // namespace
