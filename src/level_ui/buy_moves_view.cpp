// Out-of-moves popup: the player gets more balls for gold or a video, or loses the level.
#include <algorithm>

#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/leave_level.h"
#include "level_ui/play_on_video.h"
#include "level_ui/ready_panel.h"
#include "rewards/pay_gold.h"
#include "scenes/loading_mgr.h"
#include "services/ads/ads_module.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int NamedPurchases = 5;  // later ones share one analytics scene

// Extra balls after repeated losses; the count includes the current attempt.
int FailBonus() {
    const int fails = User().ContinuousFail;
    return std::clamp(5 * fails - 25, 0, 25);
}

class BuyMovesView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"PlayOnBtn", "PlayOnBtnNoAds"}) InitButton(button, [this] { OnPlayOn(); });
        _leave.ViewStart({_collect, _normal, _race, _winStreak});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        LogHelp::LogDebug(LogLabel::System, "ReinvokeInOnEnable buy more view!!!");
        ShowGoldBar();
        Runtime().ShopOpenScene = TAPayScene::PlayOn;
        _isBuySuc = _hasGivenUp = false;
        ShowOffers();
        ShowPacks();
        ShowAniAddMove();
    }

    void OnDisable() override {
        _sparks->SetOn(false);
        _leftSparks->SetOn(false);
        _bonusRoot->SetOn(false);
    }

    void OnBeforeRecycle() override {
        _leave.ResetView();
        _role->SetOn(false);
        _isBonusShown = false;
    }

    void AfterShowPopup() override {
        Style = PopupStyle::Bounce;
        BaseView::AfterShowPopup();
    }
    void ShowPopupStyle(bool isHide) override {
        BaseView::ShowPopupStyle(isHide);
        TopBars::MoveIn(PopMask, BarKind::Gold);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        const bool staysBar = Style == PopupStyle::None;
        if (!staysBar) TopBars::MoveOut(PopMask, BarKind::Gold);
        BaseView::HidePopupStyle(std::move(callBack));
    }

    // Before closing, shows what giving up would cost.
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        if (!MainGame::Instance) return BaseView::OnCloseClicked();  // the popup test view opens it at home
        _role->SetOn(true);
        if (_leave.RetainForPlayOn()) return;
        _hasGivenUp = true;
        ChangeViewState(ViewState::Freeze);  // it stays on screen for a moment after an interstitial ad
        GameDataMgr::Instance().OnLeave(TALevelEndStatus::Fail);
        Style = PopupStyle::None;
        LeaveLostLevel();
    }

    bool HasGivenUp() const { return _hasGivenUp; }

    // Clip event: the bonus has landed on the number.
    void UpdateBallText() { ShowNumber(FailBonus()); }

private:
    // Shows the gold offer, and the rewarded-video offer beside it if one is available.
    void ShowOffers() {
        GameDataMgr& attempt = GameDataMgr::Instance();
        AdsModule& counters = Ads();
        counters.ClearPlayOnAdsNum();
        const bool hasVideo = !IsHideWatchAdsBtn(), hasMore = counters.HasPlayOnMoreNum();
        for (Node* each : {&*_watchAd, &*_playOnBtn, &*_goldOffer, &*_videoOffer}) each->SetOn(hasVideo);
        _playOnBtnNoAds->SetOn(!hasVideo);
        _middle->SetOn(!hasVideo);

        const std::string cost = std::to_string(attempt.GetBuyMoveCost());
        _costNoAds->SetText(cost);
        _cost->SetText(cost);
        attempt.Report.PlayOnDisplay(hasVideo);
        if (!hasVideo) return;
        if (hasMore) {
            LogHelp::LogDebug(LogLabel::System, "PlayOnFree3Display!!!!");
            attempt.Report.PlayOnFree3Display();
        } else {
            attempt.Report.PlayOnFree1Display();
        }
        JudgeShowWhichRewards();
    }

    void JudgeShowWhichRewards() {
        AdsModule& counters = Ads();
        const int first = PlayOnBalls(1);
        const bool isOld = counters.IsOldPlayerPlayOn(), hasMore = counters.HasPlayOnMoreNum();
        _plusFive->SetOn(!hasMore && isOld);
        _plusThree->SetOn(!hasMore && !isOld);
        _steps->SetOn(hasMore);
        _firstStep->SetText("+" + std::to_string(first));
        _energyStep->SetOn(!WatchAdsPlayOnHelper::IsMaxEnergy());
        _ballStep->SetOn(WatchAdsPlayOnHelper::IsMaxEnergy());
    }

    void ShowPacks() {
        for (Node* pack : {&*_cakePack, &*_goldPass}) {
            const Ref<ReadyPanel> offer = pack->Get<ReadyPanel>();
            if (offer && offer->IsWanted()) offer->Refresh();
            pack->SetOn(offer && offer->IsWanted());  // the refresh ends an offer whose time is up
        }
    }

    void ShowNumber(int bonus) {
        const std::string balls = std::to_string(GameDataMgr::Instance().GetBuyMoveGetNum() + bonus);
        _number->SetText("+" + balls);
        _leftNumber->SetText("+" + balls);
        _tip->SetKey("^buy_bubbles_content", {balls});  // with the bonus, or it would contradict the number above it
    }

    void ShowAniAddMove() {
        ShowNumber(_isBonusShown ? FailBonus() : 0);
        if (FailBonus() > 0 && !_isBonusShown) Run(DelayShowAddBallAni());
    }

    Routine DelayShowAddBallAni() {
        const InputBlock block = Block(Input::Touches);
        co_await Seconds(0.5);
        _isBonusShown = true;
        _bonus->SetText("+" + std::to_string(FailBonus()));
        node->Get<Clips>()->Play(_watchAd->IsOn() ? "Ani_BuyMoves_ToLeft" : "Ani_BuyMoves");
        co_await Until([this] { return !node->Get<Clips>()->HasEventsToCome(); });
    }

    void PurchaseCheck() {
        if (_cakePack->IsActive()) return _cakePack->Get<ReadyPanel>()->ClearIAPForView();
        LogHelp::LogDebug(LogLabel::System, "CakePackTF is Unable!!");
    }

    void OnPlayOn() {
        if (_isBuySuc || IsBlocked(Input::Buttons)) return;  // a video is open or about to report
        if (!MainGame::Instance) return OnCloseClicked();
        GameDataMgr& attempt = GameDataMgr::Instance();
        const int cost = attempt.GetBuyMoveCost(), balls = attempt.GetBuyMoveGetNum() + FailBonus();
        if (!PayGoldOrOpenShop(*this, cost)) return;
        PurchaseCheck();
        _isBuySuc = true;
        const TACoinConsume scene = attempt.BuyMoveNum < NamedPurchases ? TACoinConsume::PlayOn1 + attempt.BuyMoveNum
                                                                        : TACoinConsume::PlayOnOther;
        attempt.AddBuyMovelNum();
        attempt.Report.AddUsedCoins(cost);
        attempt.Report.AddGameUsedCoins(cost);
        attempt.Report.PlayOn();
        attempt.Report.PlayOnForCoins();
        TAManager::CoinsChanged({scene, cost});
        UIMgr::Instance->CloseTopView(false);
        MainGame::Instance->PlayOn(balls);
    }

    Part<Text> _number{this, "BgMIddle/Normal/Image/GradientOutline"}, _tip{this, "BgMIddle/Normal/BuyBubblesTip"};
    Part<Text> _leftNumber{this, "LeftRewardsBg/LeftRewards/Image/GradientOutline"};
    Part<Text> _bonus{this, "Image (1)/GradientOutline"};
    Part<Node> _role{this, "Role"}, _middle{this, "BgMIddle"}, _bonusRoot{this, "Image (1)"};
    Part<Node> _collect{this, "Collect"}, _normal{this, "BgMIddle/Normal"};
    Part<Node> _race{this, "Race"}, _winStreak{this, "WinStreak"};
    Part<Node> _sparks{this, "BgMIddle/Normal/GetSparks_Large"};
    Part<Node> _leftSparks{this, "LeftRewardsBg/LeftRewards/GetSparks_Large (1)"};
    Part<Node> _watchAd{this, "WatchAD"}, _playOnBtn{this, "PlayOnBtn"}, _playOnBtnNoAds{this, "PlayOnBtnNoAds"};
    Part<Text> _cost{this, "PlayOnBtn/Cost"}, _costNoAds{this, "PlayOnBtnNoAds/Cost"};
    Part<Node> _goldOffer{this, "LeftRewardsBg"}, _videoOffer{this, "RightRewardsBg"};
    Part<Node> _plusFive{this, "RightRewardsBg/RightRewards+5"}, _plusThree{this, "RightRewardsBg/RightRewards+3"};
    Part<Node> _steps{this, "RightRewardsBg/RightRewardsEnergy"};
    Part<Text> _firstStep{this, "RightRewardsBg/RightRewardsEnergy/FirstImg/Num"};
    Part<Node> _energyStep{this, "RightRewardsBg/RightRewardsEnergy/EnergyImg"};
    Part<Node> _ballStep{this, "RightRewardsBg/RightRewardsEnergy/ThridImg"};
    Part<Node> _cakePack{this, "CakePackup"}, _goldPass{this, "GoldPassUp"};
    LeaveLevelController _leave;
    bool _isBuySuc = false, _hasGivenUp = false, _isBonusShown = false;
};

// Rewarded-video button. Hides the popup while the video plays.
class BuyMovesAdsBtn final : public WatchAdsBtn {
public:
    BuyMovesAdsBtn() : WatchAdsBtn(FreeVideo::FiveMoves) {}

    void OnWatchClicked() override {
        // No video would start, and nothing would show the popup again.
        if (IsBlocked(Input::Buttons) || !HasWatchNum()) return;
        ShowView(false);
        WatchAdsBtn::OnWatchClicked();
    }
    void OnWatchCompleted() override {
        AdsModule& counters = Ads();
        WatchAdsBtn::OnWatchCompleted();
        // A reward that arrives after the player has given up must not revive the lost level, nor use up the video of
        // the next attempt.
        const Ref<BuyMovesView> view = node->GetAbove<BuyMovesView>();
        if (!MainGame::Instance || view->HasGivenUp() || LoadingMgr::HasLeft(World::Scene())) return ShowView(true);
        GameDataMgr::Instance().UseAdsAddMove = true;
        const bool hasMore = counters.HasPlayOnMoreNum();
        TAManager::VideoAdCompleted({hasMore ? TAVideoAdScene::OutOfMoves_1 : TAVideoAdScene::OutOfMoves,
                                     counters.Watched(FreeVideo::FiveMoves)});
        counters.Count(FreeVideo::FiveMoves);
        if (!view->IsOnStack()) return AddLateBalls(PlayOnBalls(1));
        counters.Count(FreeVideo::PlayOn);
        if (!hasMore) return OnBuySucess(*view);
        UIMgr::Instance->Run(OfferMore(view));
    }
    void OnWatchCancel() override {
        ShowView(true);
        WatchAdsBtn::OnWatchCancel();
    }
    void OnWatchFail() override {
        ShowView(true);
        WatchAdsBtn::OnWatchFail();
    }

private:
    // A late reward may find the offer covered by the shop or by what was bought there.
    static Routine OfferMore(Ref<BuyMovesView> offer) {
        co_await Until([offer] { return !offer || !offer->IsOnStack() || offer->node->IsActive(); });
        if (!offer || !offer->IsOnStack()) co_return;
        if (Ads().PlayOnAdsNum == 0) Ads().Count(FreeVideo::PlayOn);  // cleared when the offer was shown again
        UIMgr::Instance->PopView("ExtraMoves", PopType::CloseAll, PopupStyle::Bounce);
    }
    void ShowView(bool isShown) {
        const Ref<BuyMovesView> view = node->GetAbove<BuyMovesView>();
        view->node->SetAlpha(isShown ? 1 : 0);
        view->Style = isShown ? PopupStyle::Bounce : PopupStyle::None;
    }
};

const Registered<BuyMovesView> BuyMovesViewClass("BuyMovesView");
const Registered<BuyMovesAdsBtn> BuyMovesAdsBtnClass("BuyMovesAdsBtn");
const Operation<BuyMovesView> Bonus[] = {{"UpdateMiddleBallText", &BuyMovesView::UpdateBallText},
                                         {"UpdateLeftBallText", &BuyMovesView::UpdateBallText}};

}  // namespace
