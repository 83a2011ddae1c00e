#include "shop/buy_button.h"

#include "engine/base/log.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "home/main_view.h"
#include "level/main_game.h"
#include "shop/no_shown_controller.h"
#include "shop/shop_conf.h"
#include "shop/store.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<BuyButton> BuyButtonClass("BuyButton");

// Above the pages at home; in a level above the popup from which the player came to the shop.
void Thank() {
    UIMgr& ui = *UIMgr::Instance;
    PopType type = PopType::CloseAll;
    if (Cache.IsGameScene()) {
        const Ref<BaseView> top = ui.GetTopView();
        ui.SavePopStack();
        if (top && top->Style == PopupStyle::Custom) ui.CloseTopView(false);
        if (!NoShownController::Instance().IsHaveCake) type = PopType::HideParent;
    } else if (MainView::Instance && !MainView::Instance->IsInHomeView()) {
        MainView::Instance->OnBackMain();
    }
    ui.ChangeTopViewStyle(PopupStyle::None);
    ui.PopView("RechargeSuccessView", type, PopupStyle::Bounce);
}

void ShowOutcome(StoreAnswer answer) {
    if (!UIMgr::Instance) return;  // the home will tell
    if (answer == StoreAnswer::Bought) return Thank();
    const char* view = answer == StoreAnswer::ConnectionFailed ? "NotConnectedView"
                       : answer == StoreAnswer::UserCancelled  ? "RechargeFailView"
                                                               : nullptr;
    if (view) UIMgr::Instance->PopView(view, PopType::Normal, PopupStyle::Bounce);
}

// Closing it shows what was bought.
class RechargeSuccessView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        NoShownController::Instance().RunTasks();
    }

    // For buttons and clips of its template, in a lost level.
    void OnMoveFinish() { MainGame::ResumeWith(NoShownController::PlayOnBalls); }
    void OnMoveFinishNextPiggy() {
        OnMoveFinish();
        if (!std::exchange(NoShownController::Instance().IsHavePiggy, false)) return;
        UIMgr::Instance->PopView("PiggyReceive", PopType::CloseAll, PopupStyle::None);
    }
};
const Operation<RechargeSuccessView> PlayOn[] = {
    {"OnMoveFinish", &RechargeSuccessView::OnMoveFinish},
    {"OnMoveFinishNextPiggy", &RechargeSuccessView::OnMoveFinishNextPiggy}};
const Registered<RechargeSuccessView> RechargeSuccessViewClass("RechargeSuccessView");

// What was paid just before the program ended, or while the scene changed.
void ShowLatePurchases(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    NoShownController::Instance().OnAllShown = done;
    HomeView::Instance->Open({"RechargeSuccessView"});
}
const RegisterMainTask Late({.TaskType = EMainTaskType::PiggyNoShow,
                             .IsEnable = [] { return !NoShownController::Instance().IsEmpty(); },
                             .Run = ShowLatePurchases,
                             .part = "Purchases"});

}  // namespace

void BuyButton::Sell(IAPProductID product, TAPayScene scene) {
    fields = {product, scene};
    for (const Ref<Text>& text : node->GetAllBelow<Text>()) {
        if (text->fields.key.empty()) text->SetText(Store::Price(product));
    }
}

void BuyButton::OnEnable() {
    if (fields.product != IAPProductID::None) Sell(fields.product, fields.scene);
}

void BuyButton::OnStart() {
    node->Get<Button>()->onClick.Add({this, &BuyButton::OnBuyClicked});
}

void BuyButton::OnBuyClicked() {
    const Ref<BaseView> page = node->GetAbove<BaseView>();
    if (Cache.Freeze || (page && page->IsFreeze())) return;
    MainTaskController::ClearTaskQueue();
    if (page) page->MainTaskCallBack();
    const TAPayScene scene = fields.scene != TAPayScene::Unknow ? fields.scene : DataManager::Runtime().ShopOpenScene;
    Store::Instance().Buy(fields.product, scene, [block = BlockTouches()](StoreAnswer answer) mutable {
        block.Release();
        ShowOutcome(answer);
    });
}
