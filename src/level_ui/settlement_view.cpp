// Results popup of a won level. Its star and coins have already been granted.
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/double_coins_ads_btn.h"
#include "level_ui/freezable_buttons.h"
#include "level_ui/win_view.h"
#include "services/ads/ads_mgr.h"
#include "services/ads/ads_module.h"

namespace {

constexpr const char* ShowClip = "FX_UI_GetStars_Start";

class SettlementView final : public WinView {
public:
    void ReinvokeInOnEnable() override {
        WinView::ReinvokeInOnEnable();
        const GameDataMgr& attempt = GameDataMgr::Instance();
        _level->SetKey("^levels", {std::to_string(attempt.Level)});
        _coinText->SetText(std::to_string(attempt.RewardGoldNum));
        _getStarAni->Play(ShowClip);
        ShowDoubleCoinsAdsBtn();
    }

private:
    void ShowDoubleCoinsAdsBtn() {
        const bool isOffered = GameDataMgr::Instance().RewardGoldNum > 0 && Ads().HasLeft(FreeVideo::DoubleCoins) &&
                               User().Level > GlobalConf::GetInt(GlobalConfig::DoubleCoinsOpenLevel) &&
                               AdsMgr::Instance().IsVideoReady();
        _adsBtn->node->SetOn(isOffered);
        if (!isOffered) return;
        _adsBtn->SetSettleMentView({{this, &SettlementView::ShowCoinDouble}, {this, &SettlementView::PlayMultiples}});
        PlayMultiples();
        // It appears where the player taps to skip the victory.
        _watchBtn->interactable = false;
        const double shown = _getStarAni->Find(ShowClip)->length;
        Wait(this, shown + StrayTapSeconds).Then(this, [this] { _watchBtn->interactable = true; });
    }
    void PlayMultiples() { _adsBtn->node->Get<Clips>()->Play("Ani_GetStars_MultiCoins"); }

    void ShowCoinDouble(int won, int total) {
        _adsBtn->node->SetOn(false);
        Run(DelayShowCoinDouble(won, total));
    }

    Routine DelayShowCoinDouble(int from, int to) {
        co_await Seconds(0.3);
        co_await MoveY(_coinIcon, -20, 0.2);  // any lower and it would touch the edge of the card
        _coins->Play("Ani_GetStars_MultiGold");
        SoundBase::Play("Double-coins");
        const Delegate<void(float)> show(this, [this](float coins) { _coinText->SetText(std::to_string(int(coins))); });
        TweenValue(this, from, to, 1, show);
    }

    Part<Text> _level{this, "LevelImg/Level"}, _coinText{this, "Goldroot/GoldImgroot/GoldNum"};
    Part<Clips> _getStarAni{this, ""};
    Part<Clips> _coins{this, "Goldroot"};
    Part<Node> _coinIcon{this, "Goldroot/GoldImgroot"};
    Part<DoubleCoinsAdsBtn> _adsBtn{this, "WatchAds"};
    Part<Button> _watchBtn{this, "WatchAds/WatchBtn"};
};

const Registered<SettlementView> SettlementViewClass("SettlementView");

}  // namespace
