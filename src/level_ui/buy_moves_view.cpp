// The launcher is empty: more balls for gold, or the level is lost.
#include <algorithm>

#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/leave_level.h"
#include "level_ui/play_on_video.h"
#include "level_ui/ready_panel.h"
#include "rewards/pay_gold.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int NamedPurchases = 5;  // later ones share one analytics scene

// Balls on top for who has lost again and again, the present try included.
int FailBonus() {
    const int fails = DataManager::Get<UserModule>().ContinuousFail;
    return std::clamp(5 * fails - 25, 0, 25);
}

class BuyMovesView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"PlayOnBtn", "PlayOnBtnNoAds"}) InitButton(button, [this] { OnPlayOn(); });
        _leave.ViewStart(
            {node->Find("Collect"), node->Find("BgMIddle/Normal"), node->Find("Race"), node->Find("WinStreak")});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        LogHelp::LogDebug(LogLabel::System, "ReinvokeInOnEnable buy more view!!!");
        ShowGoldBar();
        DataManager::Runtime().ShopOpenScene = TAPayScene::PlayOn;
        _isBuySuc = false;
        ShowOffers();
        ShowPacks();
        ShowAniAddMove();
    }

    void OnDisable() override {
        for (const char* effect :
             {"BgMIddle/Normal/GetSparks_Large", "LeftRewardsBg/LeftRewards/GetSparks_Large (1)", "Image (1)"}) {
            node->Find(effect)->SetOn(false);
        }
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

    // Not yet: first what giving up would cost.
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        if (!MainGame::Instance) return BaseView::OnCloseClicked();  // the popup test view opens it at home
        _role->SetOn(true);
        if (_leave.RetainForPlayOn()) return;
        GameDataMgr::Instance().OnLeave(TALevelEndStatus::Fail);
        Style = PopupStyle::None;
        LeaveLostLevel();
    }

    // The bonus has dropped into the number.
    void UpdateBallText() { ShowNumber(FailBonus()); }

private:
    // Gold alone, or beside it what a video brings, or several.
    void ShowOffers() {
        GameDataMgr& run = GameDataMgr::Instance();
        AdsModule& counters = DataManager::Get<AdsModule>();
        counters.ClearPlayOnAdsNum();
        const bool hasVideo = !IsHideWatchAdsBtn(), hasMore = counters.HasPlayOnMoreNum();
        for (const char* each : {"WatchAD", "PlayOnBtn", "LeftRewardsBg", "RightRewardsBg"}) {
            node->Find(each)->SetOn(hasVideo);
        }
        for (const char* each : {"PlayOnBtnNoAds", "BgMIddle"}) node->Find(each)->SetOn(!hasVideo);
        const std::string cost = std::to_string(run.GetBuyMoveCost());
        for (const char* each : {"PlayOnBtnNoAds/Cost", "PlayOnBtn/Cost"}) node->Find(each)->Get<Text>()->SetText(cost);
        run.Report.PlayOnDisplay(hasVideo);
        if (!hasVideo) return;
        if (hasMore) {
            LogHelp::LogDebug(LogLabel::System, "PlayOnFree3Display!!!!");
            run.Report.PlayOnFree3Display();
        } else {
            run.Report.PlayOnFree1Display();
        }
        JudgeShowWhichRewards();
    }

    void JudgeShowWhichRewards() {
        AdsModule& counters = DataManager::Get<AdsModule>();
        const Ref<Node> rewards = node->Find("RightRewardsBg"), steps = rewards->Find("RightRewardsEnergy");
        const int first = PlayOnBalls(1);
        const bool isOld = counters.IsOldPlayerPlayOn(), hasMore = counters.HasPlayOnMoreNum();
        rewards->Find("RightRewards+5")->SetOn(!hasMore && isOld);
        rewards->Find("RightRewards+3")->SetOn(!hasMore && !isOld);
        steps->SetOn(hasMore);
        steps->Find("FirstImg/Num")->Get<Text>()->SetText("+" + std::to_string(first));
        steps->Find("EnergyImg")->SetOn(!WatchAdsPlayOnHelper::IsMaxEnergy());
        steps->Find("ThridImg")->SetOn(WatchAdsPlayOnHelper::IsMaxEnergy());
    }

    void ShowPacks() {
        for (const char* name : {"CakePackup", "GoldPassUp"}) {
            const Ref<ReadyPanel> offer = node->Find(name)->Get<ReadyPanel>();
            if (offer && offer->IsWanted()) offer->Refresh();
            node->Find(name)->SetOn(offer && offer->IsWanted());  // the refresh ends an offer whose time is up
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
        const TouchBlock block = BlockTouches();
        co_await Seconds(0.5);
        _isBonusShown = true;
        _bonus->SetText("+" + std::to_string(FailBonus()));
        node->Get<Clips>()->Play(node->Find("WatchAD")->IsOn() ? "Ani_BuyMoves_ToLeft" : "Ani_BuyMoves");
        co_await Until([this] { return !node->Get<Clips>()->HasEventsToCome(); });
    }

    void PurchaseCheck() {
        const Ref<Node> cake = node->Find("CakePackup");
        if (cake->IsActive()) return cake->Get<ReadyPanel>()->ClearIAPForView();
        LogHelp::LogDebug(LogLabel::System, "CakePackTF is Unable!!");
    }

    void OnPlayOn() {
        if (_isBuySuc) return;
        if (!MainGame::Instance) return OnCloseClicked();
        GameDataMgr& run = GameDataMgr::Instance();
        const int cost = run.GetBuyMoveCost(), balls = run.GetBuyMoveGetNum() + FailBonus();
        if (!PayGoldOrOpenShop(*this, cost)) return;
        PurchaseCheck();
        _isBuySuc = true;
        const TACoinConsume scene =
            run.BuyMoveNum < NamedPurchases ? TACoinConsume::PlayOn1 + run.BuyMoveNum : TACoinConsume::PlayOnOther;
        run.AddBuyMovelNum();
        run.Report.AddUsedCoins(cost);
        run.Report.AddGameUsedCoins(cost);
        run.Report.PlayOn();
        run.Report.PlayOnForCoins();
        TAManager::CoinsChanged({scene, cost});
        UIMgr::Instance->CloseTopView(false);
        MainGame::Instance->PlayOn(balls);
    }

    Part<Text> _number{this, "BgMIddle/Normal/Image/GradientOutline"}, _tip{this, "BgMIddle/Normal/BuyBubblesTip"};
    Part<Text> _leftNumber{this, "LeftRewardsBg/LeftRewards/Image/GradientOutline"};
    Part<Text> _bonus{this, "Image (1)/GradientOutline"};
    Part<Node> _role{this, "Role"};
    LeaveLevelController _leave;
    bool _isBuySuc = false, _isBonusShown = false;
};

// The popup is out of sight while the video plays.
class BuyMovesAdsBtn final : public WatchAdsBtn {
public:
    BuyMovesAdsBtn() : WatchAdsBtn(FreeVideo::FiveMoves) {}

    void OnWatchClicked() override {
        if (Cache.Freeze || !HasWatchNum()) return;  // no video would start, and nothing would show the popup again
        ShowView(false);
        WatchAdsBtn::OnWatchClicked();
    }
    void OnWatchCompleted() override {
        AdsModule& counters = DataManager::Get<AdsModule>();
        WatchAdsBtn::OnWatchCompleted();
        if (!MainGame::Instance) return ShowView(true);
        GameDataMgr::Instance().UseAdsAddMove = true;
        counters.Count(FreeVideo::PlayOn);
        const bool hasMore = counters.HasPlayOnMoreNum();
        TAManager::VideoAdCompleted({hasMore ? TAVideoAdScene::OutOfMoves_1 : TAVideoAdScene::OutOfMoves,
                                     counters.Watched(FreeVideo::FiveMoves)});
        counters.Count(FreeVideo::FiveMoves);
        if (!hasMore) return OnBuySucess();
        UIMgr::Instance->PopView("ExtraMoves", PopType::CloseAll, PopupStyle::Bounce);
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
