#include "shop/no_shown_controller.h"

#include <array>

#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "home/pages/home_view.h"
#include "home/wardrobe/rewards_and_clothes_view.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/rewards_all_show_view.h"
#include "shop/cake_pack_module.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "ui/popups/ui_mgr.h"

namespace {

bool ShowGoldPass(PopType type, const Action& done) {
    const auto popup = UIMgr::Instance->Open<RewardsAllShowView>("CollectRewards", type);
    if (!popup) return false;
    popup->ShowRewards(ConfigMgr::Get<ShopConf>().GetPropBase(IAPProductID::GoldPass)->Rewards, {}, done);
    return true;
}

bool ShowPiggy(PopType type, const Action& done) {
    const auto popup = UIMgr::Instance->Open("PiggyReceive", type, PopupStyle::None);
    if (popup) popup->RegisterMainTaskCallBackEvent(done);
    return bool(popup);
}

RewardList ContentsOf(IAPProductID pack) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(pack);
    RewardList items = product->Rewards;
    if (product->Coins > 0) items.insert(items.begin(), {PropID::Gold, product->Coins});
    return items;
}

}  // namespace

void NoShownController::PushIAPProps(PropID item, int count) {
    if (count < 1) return;
    if (item == PropID::Gold) {
        IAPCoins += count;
    } else {
        _iapProps = MergeRewards(_iapProps, std::array{Reward{item, count}});
    }
}

void NoShownController::PushIAPProps(std::span<const Reward> rewards) {
    for (const auto& [item, count] : rewards) PushIAPProps(item, count);
}

void NoShownController::PushPiggy() {
    LogHelp::LogDebug(LogLabel::System, "PushPiggy!!!");
    IsHavePiggy = true;
    auto& bank = PiggyBank();
    WebpAsyncLoader::Instance().TryPrepare(AABDefine::BigPig + std::to_string(bank.PiggyLevel) + ".bytes");
    bank.SetIsBuyPiggySuceess(true);
}

void NoShownController::PushCake() {
    LogHelp::LogDebug(LogLabel::System, "PushCake!!!");
    IsHaveCake = true;
    CakePack().CloseCakePack();
}

bool NoShownController::CanPlayOn() const {
    return IsHaveCake && Cache.IsGameScene() && GameTypeMgr::Instance().GameState() == GameState::GameFail &&
           GameDataMgr::Instance().Report.EndStatus == TALevelEndStatus::Unknow;
}

bool NoShownController::IsEmpty() const {
    return !IsHaveNormalReward() && !IsHaveCake && !IsHaveGoldPass && _secondPacks.empty() && !IsHavePiggy;
}

void NoShownController::RunTasks() {
    if (IsHaveNormalReward()) {
        ShowNormal();
    } else if (IsHaveCake) {
        ShowCake();
    } else if (std::exchange(IsHaveGoldPass, false)) {
        ShowInPopup(ShowGoldPass);
    } else if (!_secondPacks.empty()) {
        const IAPProductID pack = _secondPacks.extract(_secondPacks.begin()).value();
        ShowInPopup([pack](PopType type, const Action& done) {
            return bool(ShowRewardsAndClothes(ContentsOf(pack), type, done));
        });
    } else if (std::exchange(IsHavePiggy, false)) {
        ShowInPopup(ShowPiggy);
    } else {
        LogHelp::LogDebug(LogLabel::System, "Finish No Show Base !!!");
        std::exchange(OnAllShown, {})();
    }
}

// On the home screen, the top bars must slide in first.
void NoShownController::ShowNormal() {
    const auto show = [this, coins = std::exchange(IAPCoins, 0), items = std::exchange(_iapProps, {})] {
        GotRewardsEffect::Instance->MainShowRewards(coins, items, {this, &NoShownController::RunTasks});
    };
    const Ref<HomeView> home = HomeView::Instance;
    if (!home || !home->IsUIOut()) return show();
    home->SetMoveInCallBack(show);
    home->UIMoveIn();
}

void NoShownController::ShowCake() {
    const bool playsOn = CanPlayOn();
    IsHaveCake = false;
    if (playsOn) {
        UIMgr::Instance->ClearAllViewStack();
        MainGame::Instance->PlayOn(PlayOnBalls, {this, &NoShownController::RunTasks});
    } else {
        RunTasks();
    }
    EnumEvent::Dispatch(EventDefine::CakePackFinish);
}

// On the home screen, the UI slides out first; in a level, the covered popups are restored afterwards.
void NoShownController::ShowInPopup(const std::function<bool(PopType, const Action&)>& open) {
    const Action done{
        this, [this] {
            if (Cache.IsGameScene()) {
                EnumEvent::Dispatch(EventDefine::PropAddInGame);  // hides the bars shown for the flying rewards
                UIMgr::Instance->ResumePopStack();
            }
            RunTasks();
        }};
    const Ref<HomeView> home = HomeView::Instance;
    if (!home) UIMgr::Instance->SavePopStack();
    const auto show = [open, done, type = home ? PopType::CloseAll : PopType::HideParent] {
        if (!open(type, done)) done();
    };
    if (!home || (home->IsUIOut() && !home->IsMoving())) return show();
    home->UIMoveOut(show);
}
