#include "shop/buy_button.h"

#include <algorithm>

#include "board/game_type.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/tables/config_mgr.h"
#include "home/pages/home_view.h"
#include "home/pages/main_view.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "shop/store.h"
#include "ui/input_block.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"

struct PurchaseOutcome {
    VLIAPErrorCode code;
    bool isShown = false;  // a button has already opened the result popup
};

namespace {

const Registered<BuyButton> BuyButtonClass("BuyButton");

Listeners<PurchaseOutcome&> OutcomeSubscribers;

enum class TaskQueueUse { Keeps, Clears, ClearsAndEndsTask };
struct SellerRules {
    TaskQueueUse queue = TaskQueueUse::Keeps;
    const char* notFound = "NoFind product OnBuyClick";  // logged when the tapped product doesn't exist
    bool logsMissingProduct = false;
    const char *subscriber = nullptr, *completed = nullptr, *priced = nullptr;  // in the debug log; null skips the line
};
const SellerRules& RulesOf(Seller seller) {
    using enum TaskQueueUse;
    constexpr const char* NoCake = "NoFind CakePack OnBuyClick";
    // In the order of `Seller`.
    static constexpr SellerRules Rules[] = {
        {.logsMissingProduct = true, .completed = "ShopView"},
        {.completed = "ShopView"},
        {.queue = ClearsAndEndsTask,
         .logsMissingProduct = true,
         .subscriber = "BuyGoldPassView",
         .completed = "BuyGoldPassView ",
         .priced = "setPriceNumTxt!!!!"},
        {.subscriber = "BuyGoldPassUp", .completed = "BuyGoldPassUp", .priced = "BuyGoldPassUp UpdatePrice!!!"},
        {.queue = ClearsAndEndsTask, .logsMissingProduct = true, .completed = "BuyPiggyBankView "},
        {.queue = ClearsAndEndsTask, .notFound = NoCake, .completed = "BuyCakePackMainView "},
        {.notFound = NoCake, .completed = "BuyCake"},
        {.queue = ClearsAndEndsTask},
        {.queue = Clears,
         .notFound = "NoFind 2Hour OnBuyClick",
         .subscriber = "Buy2",
         .completed = "Buy2",
         .priced = "Buy2hoursLives UpdatePrice!!!"}};
    return Rules[size_t(seller)];
}
bool IsInShop(Seller seller) {
    return seller == Seller::ShopItem || seller == Seller::ShopOffer;
}

void OpenSuccess(PopType type) {
    if (MainView::Instance && !MainView::Instance->IsInHomeView()) MainView::Instance->OnBackMain();
    UIMgr::Instance->PopView("RechargeSuccessView", type, PopupStyle::Bounce);
}

// An open offer of the same pack would sell it again, so it presents the purchases as its own.
bool ArePresentedByOffer(const std::vector<const ShopBase*>& products) {
    if (!UIMgr::Instance->HasPopView() || !UIMgr::Instance->CanCoverTopView()) return false;
    return std::ranges::any_of(UIMgr::Instance->GetTopView()->node->GetAllBelow<BuyButton>(),
                               [&](const Ref<BuyButton>& button) { return button->PresentIfSold(products); });
}

Routine PresentAtHome(std::vector<const ShopBase*> products) {
    const NoShownController& pending = NoShownController::Instance();
    co_await Until([&] { return pending.IsEmpty() || HomeView::Instance->IsIdle() || ArePresentedByOffer(products); });
    if (!pending.IsEmpty() && HomeView::Instance->IsIdle()) OpenSuccess(PopType::CloseAll);
}

// Whether the failure of another purchase covers the offers.
bool IsFailureOpen() {
    const Ref<BaseView> top = UIMgr::Instance->GetTopView();
    return top && (top->node->Name() == "RechargeFailView" || top->node->Name() == "NotConnectedView");
}

Routine PresentInLevel(std::vector<const ShopBase*> products) {
    co_await Until([] { return UIMgr::Instance->CanCoverTopView() && !IsFailureOpen(); });
    if (ArePresentedByOffer(products)) co_return;  // one that has just opened: its button doesn't listen yet
    // A bought bank pays its coins only when it breaks open, and the player may need them to play on. While the board
    // is being played it waits for the home.
    const bool isWon = GameTypeMgr::Instance().GameState() == GameState::GameVictory;
    if (isWon || !UIMgr::Instance->HasPopView() || !NoShownController::Instance().IsHavePiggy) co_return;
    UIMgr::Instance->SavePopStack();
    UIMgr::Instance->ChangeTopViewStyle(PopupStyle::None);
    OpenSuccess(PopType::HideParent);
}

void PurchaseFailed(Seller seller, VLIAPErrorCode code) {
    if (code != VLIAPErrorCode::ConnectionFailed && code != VLIAPErrorCode::UserCancelled) return;
    if (!IsInShop(seller)) UIMgr::Instance->ChangeTopViewStyle(PopupStyle::None);
    UIMgr::Instance->PopView(code == VLIAPErrorCode::ConnectionFailed ? "NotConnectedView" : "RechargeFailView",
                             PopType::Normal, PopupStyle::Bounce);
}

// Presents purchases that completed just before the game quit or during a scene change.
void ShowLatePurchases(const Action& done) {
    UIMgr::Instance->SetAutoMoveIn(true);
    if (PiggyBank().IsBuyPiggySuceess) NoShownController::Instance().PushPiggy();
    NoShownController::Instance().OnAllShown = done;
    HomeView::Instance->Open({"RechargeSuccessView"});
}
const RegisterMainTask MainTaskLatePurchases({.TaskType = EMainTaskType::PiggyNoShow,
                                              .IsEnable = [] { return !NoShownController::Instance().IsEmpty(); },
                                              .Run = ShowLatePurchases,
                                              .part = "Purchases"});

}  // namespace

void PresentLatePurchases(const std::vector<const ShopBase*>& products) {
    if (HomeView::Instance) {
        // If this is cancelled by a level, a home task presents the purchases.
        UIMgr::Instance->Run(PresentAtHome(products));
        return;
    }
    // Any open offer presents them as its own, such as the shop when it covers that of the bought pack.
    PurchaseOutcome outcome = {VLIAPErrorCode::None};
    if (UIMgr::Instance && UIMgr::Instance->HasPopView()) OutcomeSubscribers(outcome);
    if (outcome.isShown) return;
    for (const ShopBase* product : products) {
        EnumEventIntParam::Dispatch(EventDefine::PropAdd, int(PropID::Gold));
        for (const Reward& item : product->Rewards) EnumEventIntParam::Dispatch(EventDefine::PropAdd, int(item.id));
    }
    const bool isInLevel = Cache.IsGameScene() && UIMgr::Instance;  // not between two scenes
    if (isInLevel) UIMgr::Instance->Run(PresentInLevel(products));
}

void BuyButton::Sell(IAPProductID product, TAPayScene scene) {
    fields.product = product;
    fields.scene = scene;
    UpdatePrice();
}

void BuyButton::UpdatePrice() {
    const SellerRules& rules = RulesOf(fields.seller);
    if (fields.seller == Seller::GoldPass) {
        LogHelp::LogDebug(LogLabel::System, "UpdatePrice ProductID: {}", int(fields.product));
    }
    if (rules.priced) LogHelp::LogDebug(LogLabel::System, "{}", rules.priced);
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(fields.product);
    if (!product) {
        if (rules.logsMissingProduct) LogHelp::LogError(LogLabel::System, "NoFind product{}", int(fields.product));
        return;
    }
    const std::string price = Store::Instance().PriceText(*product);
    for (const std::string& path : fields.price) node->Find(path)->Get<Text>()->SetText(price);
}

void BuyButton::OnEnable() {
    if (fields.product != IAPProductID::None) UpdatePrice();
    Run(DelayInitIAP());
}

void BuyButton::OnStart() {
    if (fields.seller == Seller::GoldPassStrip) LogHelp::LogDebug(LogLabel::System, "BuyGoldPassUp Start!!!");
    node->Get<Button>()->onClick.Add({this, &BuyButton::OnBuyClicked});
}

void BuyButton::OnDisable() {
    CleanIAP();
    _cdTime = 0;
}

Routine BuyButton::DelayInitIAP() {
    co_await Seconds(1);
    if (fields.product == IAPProductID::None) co_return;
    InitIAP();
}

void BuyButton::InitIAP() {
    if (const char* name = RulesOf(fields.seller).subscriber) {
        LogHelp::LogDebug(LogLabel::System, "{}.InitIAP!!!!!!!!{}", name, _isAddedListener);
    }
    if (std::exchange(_isAddedListener, true)) return;
    Store::Instance().OnPricesReceived.Add({this, &BuyButton::UpdatePrice});
    OutcomeSubscribers.Add({this, &BuyButton::OnOutcome});
    Store::Instance().RequestPrices();
    if (Store::Instance().HasPrices()) UpdatePrice();  // they may have come while it wasn't listening
}

void BuyButton::CleanIAP() {
    if (const char* name = RulesOf(fields.seller).subscriber) {
        LogHelp::LogDebug(LogLabel::System, "{}.CleanIAP!!!!!!!!{}", name, _isAddedListener);
    }
    if (std::exchange(_isAddedListener, false)) {
        Store::Instance().OnPricesReceived.Remove({this, &BuyButton::UpdatePrice});
        OutcomeSubscribers.Remove({this, &BuyButton::OnOutcome});
    }
}

void BuyButton::OnBuyClicked() {
    const Ref<BaseView> page = node->GetAbove<BaseView>();
    if (IsBlocked(Input::Buttons) || (page && page->IsFreeze())) return;
    const int64_t now = TimeUtil::Now();
    if (fields.seller == Seller::ShopItem && std::exchange(_cdTime, now) == now) return;
    if (!_isAddedListener) InitIAP();

    const SellerRules& rules = RulesOf(fields.seller);
    if (rules.queue != TaskQueueUse::Keeps) MainTaskController::ClearTaskQueue();
    if (rules.queue == TaskQueueUse::ClearsAndEndsTask && page) page->MainTaskCallBack();
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(fields.product);
    if (!product) return LogHelp::LogError(LogLabel::System, "{}{}", rules.notFound, int(fields.product));

    const TAPayScene scene = fields.scene != TAPayScene::Unknow ? fields.scene : Runtime().ShopOpenScene;
    Store::Instance().Buy(*product, scene, [self = Ref<BuyButton>(this)](VLIAPErrorCode code) {
        PurchaseOutcome outcome = {code};
        if (self) self->OnOutcome(outcome);  // notified first, even if the grant has hidden it and so unsubscribed it
        OutcomeSubscribers(outcome);
        return outcome.isShown && code == VLIAPErrorCode::None;
    });
}

void BuyButton::OnOutcome(PurchaseOutcome& outcome) {
    const bool isBought = outcome.code == VLIAPErrorCode::None;
    if (isBought) CleanIAP();
    const Ref<BaseView> page = node->GetAbove<BaseView>();
    if (!page || !page->node->IsActive() || page->IsHiding()) return;
    if (!page->IsOnStack() && UIMgr::Instance->HasPopView()) return;  // the home's shop page, under an unrelated popup
    if (std::exchange(outcome.isShown, true)) return;
    if (isBought) return PurchaseCompleted();
    PurchaseFailed(fields.seller, outcome.code);
}

bool BuyButton::PresentIfSold(const std::vector<const ShopBase*>& products) {
    if (!node->IsActive() || !std::ranges::count(products, fields.product, &ShopBase::ID)) return false;
    PurchaseCompleted();
    return true;
}

// In a level, the popup that the player came from returns after the rewards. A cake pack continues the level instead.
void BuyButton::PurchaseCompleted() {
    const Seller seller = fields.seller;
    UIMgr& ui = *UIMgr::Instance;
    const bool isInLevel = Cache.IsGameScene();
    if (isInLevel) ui.SavePopStack();
    if (!IsInShop(seller)) {
        ui.ChangeTopViewStyle(PopupStyle::None);
    } else if (isInLevel) {
        ui.CloseTopView(false);
    }
    OpenSuccess(isInLevel && !NoShownController::Instance().CanPlayOn() ? PopType::HideParent : PopType::CloseAll);
    if (const char* name = RulesOf(seller).completed) {
        LogHelp::LogDebug(LogLabel::System, "{}.PurchaseCompleted!!!", name);
    }
}
