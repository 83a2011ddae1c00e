// A level is won: its star, its coins. They are the player's already.
#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "level/game_data_mgr.h"
#include "level/main_game.h"
#include "scenes/loading_mgr.h"
#include "ui/ui_mgr.h"

namespace {

class SettlementView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isAllowBlankClick; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnCloseClicked(); });
        _tap->SetOn(false);
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const GameDataMgr& run = GameDataMgr::Instance();
        _level->SetKey("^levels", {std::to_string(run.Level)});
        _coinText->SetText(std::to_string(run.RewardGoldNum));
        ShowPrefect();
        SoundBase::Play("game_stars_fall");
        _getStarAni->Play("FX_UI_GetStars_Start");
    }

    void OnShowCompleted() override {
        if (MainGame::Instance) MainGame::Instance->HideTap();
        _tap->SetOn(true);
        _tap->SetScale(0);
        Scale(_tap, 1, 0.58).Ease(Ease::OutBack).Then(this, [this] { Scale(_tap, 1.1f, 0.7).Yoyo(); });
        BaseView::OnShowCompleted();
    }

    void AniFinishedEvent() { _isAllowBlankClick = true; }  // sooner nobody has seen what was won

    void OnCloseClicked() override {
        if (!_isAllowBlankClick) return;
        UIMgr::Instance->DealViewAndMask(PopViewMgr::Get().PopView(), false);
        LoadingMgr::LoadMain();
    }

private:
    void ShowPrefect() {
        const std::string name = "Perfect" + ConfigMgr::GetISO();
        if (const Ref<Node> banner = AABUtil::InstantiateGamePrefab("Text/" + name + ".prefab", node)) {
            banner->Get<Animator>()->Play(name);
        }
    }

    Part<Text> _level{this, "LevelImg/Level"}, _coinText{this, "Goldroot/GoldImgroot/GoldNum"};
    Part<Clips> _getStarAni{this, ""};
    Part<Node> _tap{this, "Tap"};
    bool _isAllowBlankClick = false;
};

const Registered<SettlementView> SettlementViewClass("SettlementView");
const Operation<SettlementView> AniFinishedEvent("AniFinishedEvent", &SettlementView::AniFinishedEvent);

}  // namespace
