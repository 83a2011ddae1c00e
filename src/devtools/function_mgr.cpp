#include "devtools/function_mgr.h"

#include "board/game_type.h"
#include "engine/platform/settings.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "level/bottom_game_ctrl.h"
#include "level/main_game.h"

namespace {

constexpr const char* SkillEnergyName = "skillEnergyName";
constexpr const char* DropEnergyName = "_dropEnergyName";
constexpr const char* CollectActName = "_collectActName";

// Applies the switches in a level. It is on the HUD's root node.
class LevelSwitches final : public Component {
public:
    void OnStart() override {
        if (!Cache.IsWithTools) return;
        _collectPanel->SetOn(FunctionMgr::GetCollectBall());
        if (FunctionMgr::GetSkillEnergy()) Run(FillSkills());
    }

private:
    Routine FillSkills() {
        co_await Until([] { return GameTypeMgr::Instance().StateIsPlayGame(); });
        for (const EColorType color : {EColorType::Red, EColorType::Orange, EColorType::Blue, EColorType::Green}) {
            MainGame::Instance->BottomGameTf()->Get<BottomGameCtrl>()->FillEnergy(color);
        }
    }

    Part<Node> _collectPanel{this, "CollectPanel"};
};
const Registered<LevelSwitches> LevelSwitchesClass("LevelSwitches");

}  // namespace

bool FunctionMgr::GetSkillEnergy() {
    return StoredSettings().Int(SkillEnergyName) != 0;
}
void FunctionMgr::SetSkillEnergy(bool flag) {
    StoredSettings().Set(SkillEnergyName, int(flag));
}

bool FunctionMgr::GetDropEnergy() {
    return StoredSettings().Int(DropEnergyName, 1) != 0;
}
void FunctionMgr::SetDropEnergy(bool flag) {
    StoredSettings().Set(DropEnergyName, int(flag));
}

bool FunctionMgr::GetCollectBall() {
    return StoredSettings().Int(CollectActName) != 0;
}
void FunctionMgr::SetCollectBall(bool flag) {
    StoredSettings().Set(CollectActName, int(flag));
}
