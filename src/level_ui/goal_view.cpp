// HUD widget with the level's number, its goal and the progress towards it.
#include "assets/dynamic_image.h"
#include "assets/particle_pools.h"
#include "board/model.h"
#include "core/device.h"
#include "core/event_bus.h"
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/neighbours.h"
#include "shooting/draw_line.h"

namespace {

class GoalView final : public Component {
public:
    void OnStart() override {
        const int treasure = Neighbours::treasureRound();
        const int level = treasure ? treasure : Cache.IsPlayTest ? GameDataMgr::Instance().Level : User().Level;
        _level->SetText("Lv." + std::to_string(level));
        _icon->SetSpriteByName(Mode().hudPicture, "Game");
        ShowProgress();
        for (const EventDefine change :
             {EventDefine::InitGameDic, EventDefine::GameSmallRoundEnd, EventDefine::GameRoundEnd}) {
            EnumEvent::Register(change, {this, &GoalView::ShowProgress});
        }
        EnumEventIntParam::Register(EventDefine::GameProgress, {this, [this](int) { ShowProgress(); }});
        MainGame::Instance->OnGoalItem.Add({this, &GoalView::FlyAddProgress});
        EnumEvent::Register(EventDefine::GameStart, {this, &GoalView::WatchAim});
        SetGoalImgCG(true);
    }

private:
    void WatchAim() {
        DrawLine::Instance->OnAim.Add({this, [this](bool isAiming) { SetGoalImgCG(!isAiming); }});
    }
    // While the player aims, the aim may end here, and the header fades, since the aim line may pass behind it. Tall
    // screens have room for both.
    void SetGoalImgCG(bool isShown) {
        node->SetAlpha(Device::IsGameLongScreen() ? 1 : isShown ? 0.85f : 0.3f);
        _catch->fields.hit = isShown;
    }

    void ShowProgress() {
        if (Mode().showsBallsLeft) return _progress->SetText(std::to_string(Model().GameBallNum()));
        _progress->SetText(std::to_string(MainGame::Instance->ShownProgress()) + "/" +
                           std::to_string(Model().GetMaxProgress()));
    }
    void FlyAddProgress() {
        ShowProgress();
        const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect("FX_Special_CatGet");
        if (!effect) return;
        effect->SetParent(node, Keep::Local);
        effect->SetWorldPosition(_icon->node->WorldPosition());
        effect->SetOn(true);
    }

    Part<Text> _level{this, "GoalLeft/Level"}, _progress{this, "GoalRight/ProgressText"};
    Part<Image> _catch{this, "Catch"};
    Part<DynamicStringImage> _icon{this, "GoalRight/MiniIcon"};
};

const Registered<GoalView> GoalViewClass("GoalView");

}  // namespace
