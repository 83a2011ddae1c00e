// A round of the garden is won. Its key and its medal are the player's already.
#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "level/main_game.h"
#include "scenes/loading_mgr.h"
#include "ui/ui_mgr.h"

namespace {

class GetKeyView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isAllowBlankClick; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnCloseClicked(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const int round = DataManager::Get<GiftBagModule>().GiftLevel - 1;
        _level->SetKey("^round", {std::to_string(round)});
        const std::string name = "Perfect" + ConfigMgr::GetISO();
        if (const Ref<Node> banner = AABUtil::InstantiateGamePrefab("Text/" + name + ".prefab", node)) {
            banner->Get<Animator>()->Play(name);
        }
        SoundBase::Play("game_stars_fall");
        _getKeyAni->Play("FX_UI_GetKey_Start");
    }

    void OnShowCompleted() override {
        if (MainGame::Instance) MainGame::Instance->HideTap();
        BaseView::OnShowCompleted();
    }

    void AniFinishedEvent() { _isAllowBlankClick = true; }  // sooner nobody has seen what was won

    void OnCloseClicked() override {
        if (!_isAllowBlankClick) return;
        UIMgr::Instance->DealViewAndMask(PopViewMgr::Get().PopView(), false);
        LoadingMgr::LoadMain();
    }

private:
    Part<Text> _level{this, "LevelImg/Level"};
    Part<Animator> _getKeyAni{this, ""};
    bool _isAllowBlankClick = false;
};
const Registered<GetKeyView> GetKeyViewClass("GetKeyView");
const Operation<GetKeyView> AniFinishedEvent("AniFinishedEvent", &GetKeyView::AniFinishedEvent);

}  // namespace
