// The launcher is empty: more balls for gold, or the level is lost.
#include <algorithm>

#include "engine/base/log.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"
#include "level/main_game.h"
#include "level_ui/leave_level.h"
#include "rewards/prop_module.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int PlayOn1 = 31, PlayOnOther = 50, NamedPurchases = 5;  // what gold was spent for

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
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        GameDataMgr& run = GameDataMgr::Instance();
        ShowGoldBar();
        DataManager::Runtime().ShopOpenScene = TAPayScene::PlayOn;
        _isBuySuc = false;
        ShowNumber(0);
        node->Find("PlayOnBtnNoAds/Cost")->Get<Text>()->SetText(std::to_string(run.GetBuyMoveCost()));
        run.Report.PlayOnDisplayNum++;
        _leave.ViewStart(
            {node->Find("Collect"), node->Find("BgMIddle/Normal"), node->Find("Race"), node->Find("WinStreak")}, true);
        _role->SetOn(false);
        if (FailBonus() > 0) _isBonusShown ? ShowNumber(FailBonus()) : void(Run(ShowBonus()));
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
        _role->SetOn(true);
        if (_leave.Retain()) return;
        GameDataMgr::Instance().OnLeave(LevelEndStatus::Fail);
        Style = PopupStyle::None;
        LeaveLostLevel();
    }

    // The bonus has dropped into the number.
    void UpdateBallText() {
        UIMgr::Instance->SetTouchEnable(true, 3);
        ShowNumber(FailBonus());
    }

private:
    void ShowNumber(int bonus) {
        const std::string balls = std::to_string(GameDataMgr::Instance().GetBuyMoveGetNum() + bonus);
        _number->SetText("+" + balls);
        _tip->SetKey("^buy_bubbles_content", {balls});
    }

    Routine ShowBonus() {
        UIMgr::Instance->SetTouchEnable(false, 3);
        co_await Seconds(0.5);
        _isBonusShown = true;
        _bonus->SetText("+" + std::to_string(FailBonus()));
        node->Get<Clips>()->Play("Ani_BuyMoves");
    }

    void OnPlayOn() {
        if (_isBuySuc) return;
        GameDataMgr& run = GameDataMgr::Instance();
        const int cost = run.GetBuyMoveCost(), balls = run.GetBuyMoveGetNum() + FailBonus();
        if (!DataManager::Get<PropModule>().Sub(PropID::Gold, cost)) {
            Style = PopupStyle::None;
            UIMgr::Instance->PopShopView();
            return;
        }
        _isBuySuc = true;
        const int scene = run.BuyMoveNum < NamedPurchases ? PlayOn1 + run.BuyMoveNum : PlayOnOther;
        run.BuyMoveNum++;
        run.Report.UsedCoins += cost;
        run.Report.GameUsedCoins += cost;
        run.Report.PlayOnNum++;
        run.Report.PlayOnCoinsNum++;
        ReportEvent("qz_coins_consume", {{"consume_scene", scene}, {"coins", cost}});
        UIMgr::Instance->CloseTopView(false);
        MainGame::Instance->PlayOn(balls);
    }

    Part<Text> _number{this, "BgMIddle/Normal/Image/GradientOutline"}, _tip{this, "BgMIddle/Normal/BuyBubblesTip"};
    Part<Text> _bonus{this, "Image (1)/GradientOutline"};
    Part<Node> _role{this, "Role"};
    LeaveLevelController _leave;
    bool _isBuySuc = false, _isBonusShown = false;
};

const Registered<BuyMovesView> BuyMovesViewClass("BuyMovesView");
const Operation<BuyMovesView> Bonus[] = {{"UpdateMiddleBallText", &BuyMovesView::UpdateBallText},
                                         {"UpdateLeftBallText", &BuyMovesView::UpdateBallText}};

}  // namespace
