// A level is won: its star, its coins. They are the player's already.
#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"
#include "level/main_game.h"
#include "level_ui/double_coins_ads_btn.h"
#include "rewards/prop_module.h"
#include "scenes/loading_mgr.h"
#include "services/ads_mgr.h"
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
        ShowDoubleCoinsAdsBtn();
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
    void ShowDoubleCoinsAdsBtn() {
        const bool isOffered =
            DataManager::Get<AdsModule>().HasLeft(FreeVideo::DoubleCoins) &&
            DataManager::Get<UserModule>().Level > GlobalConf::GetInt(GlobalConfig::DoubleCoinsOpenLevel) &&
            AdsMgr::Instance().IsVideoReady();
        _adsBtn->node->SetOn(isOffered);
        if (!isOffered) return;
        _adsBtn->OnDouble = {this, &SettlementView::ShowCoinDouble};
        _adsBtn->OnCancel = {this, &SettlementView::PlayMultiples};
        PlayMultiples();
    }
    void PlayMultiples() { _adsBtn->node->Get<Clips>()->Play("Ani_GetStars_MultiCoins"); }

    // The win is taken back and given anew, so that the counter at home begins with what there was before it.
    void ShowCoinDouble() {
        constexpr int DoubleCoins = 52;
        GameDataMgr& run = GameDataMgr::Instance();
        const int won = run.RewardGoldNum, total = won * RewardRandom().Between(2, 6);
        _adsBtn->node->SetOn(false);
        run.RewardGoldNum = total;
        PropModule& inventory = DataManager::Get<PropModule>();
        if (won > 0 && !inventory.Sub(PropID::Gold, won)) return;
        inventory.Add(PropID::Gold, total);
        Run(CountUp(won, total));
        if (total > won) ReportEvent("qz_coins_bonus", {{"bonus_scene", DoubleCoins}, {"coins", total - won}});
    }

    Routine CountUp(int from, int to) {
        co_await Seconds(0.3);
        co_await MoveY(_coins->node->Find("GoldImgroot"), -50, 0.2);
        _coins->Play("Ani_GetStars_MultiGold");
        SoundBase::Play("Double-coins");
        const Delegate<void(float)> show(this, [this](float coins) { _coinText->SetText(std::to_string(int(coins))); });
        Vary(this, from, to, 1, show);
    }

    void ShowPrefect() {
        const std::string name = "Perfect" + ConfigMgr::GetISO();
        if (const Ref<Node> banner = AABUtil::InstantiateGamePrefab("Text/" + name + ".prefab", node)) {
            banner->Get<Animator>()->Play(name);
        }
    }

    Part<Text> _level{this, "LevelImg/Level"}, _coinText{this, "Goldroot/GoldImgroot/GoldNum"};
    Part<Clips> _getStarAni{this, ""};
    Part<Clips> _coins{this, "Goldroot"};
    Part<DoubleCoinsAdsBtn> _adsBtn{this, "WatchAds"};
    Part<Node> _tap{this, "Tap"};
    bool _isAllowBlankClick = false;
};

const Registered<SettlementView> SettlementViewClass("SettlementView");
const Operation<SettlementView> AniFinishedEvent("AniFinishedEvent", &SettlementView::AniFinishedEvent);

}  // namespace
