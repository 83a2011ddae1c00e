#include "shop/no_shown_controller.h"

#include "board/game_type.h"
#include "core/event_bus.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "home/new_outfit.h"
#include "level/main_game.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/rewards_all_show_view.h"
#include "shop/cake_pack_module.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int CakeBalls = 5;  // to go on with, for who bought it after a defeat

Ref<Node> ShowGoldPass(PopType type) {
    const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewards", type, PopupStyle::Bounce);
    popup->Get<RewardsAllShowView>()->ShowRewards(ConfigMgr::Get<ShopConf>().Find(IAPProductID::GoldPass)->Rewards);
    return popup;
}

Ref<Node> ShowSecondPack(IAPProductID pack, int outfit, PopType type) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(pack);
    std::vector<int> things = product->Rewards;
    if (things.size() > 1 && PropID(things[things.size() - 2]) == PropID::RoleClothes) things.back() = outfit;
    if (product->Coins > 0) things.insert(things.begin(), {int(PropID::Gold), product->Coins});
    return ShowRewardsAndClothes(things, type);
}

}  // namespace

void NoShownController::PushIAPProps(PropID item, int count) {
    if (count < 1) return;
    if (item == PropID::Gold) {
        _coins += count;
        return;
    }
    for (size_t i = 0; i < _items.size(); i += 2) {
        if (PropID(_items[i]) == item) {
            _items[i + 1] += count;
            return;
        }
    }
    _items.insert(_items.end(), {int(item), count});
}

void NoShownController::PushIAPProps(std::span<const int> rewards) {
    for (size_t i = 0; i + 1 < rewards.size(); i += 2) PushIAPProps(PropID(rewards[i]), rewards[i + 1]);
}

void NoShownController::PushPiggy() {
    _hasPiggy = true;
    auto& bank = DataManager::Get<PiggyBankData>();
    bank.IsBuyPiggySuceess = true;
    bank.Save();
}

void NoShownController::PushCake() {
    _hasCake = true;
    DataManager::Get<CakePackModule>().CloseCakePack();
}

bool NoShownController::IsEmpty() const {
    return !_coins && _items.empty() && !_hasCake && !_hasGoldPass && _secondPacks.empty() && !_hasPiggy;
}

void NoShownController::RunTasks() {
    const Action next{this, &NoShownController::RunTasks};
    if (_coins > 0 || !_items.empty()) {
        Fly(std::exchange(_coins, 0), std::exchange(_items, {}), next);
    } else if (std::exchange(_hasCake, false)) {
        ShowCake();
        RunTasks();
    } else if (std::exchange(_hasGoldPass, false)) {
        Open(ShowGoldPass);
    } else if (!_secondPacks.empty()) {
        const auto [pack, outfit] = _secondPacks.front();
        _secondPacks.erase(_secondPacks.begin());
        Open([pack = pack, outfit = outfit](PopType type) { return ShowSecondPack(pack, outfit, type); });
    } else if (std::exchange(_hasPiggy, false)) {
        Open([](PopType type) { return UIMgr::Instance->PopView("PiggyReceive", type, PopupStyle::None); });
    } else {
        std::exchange(OnAllShown, {})();
    }
}

// At home to its counters, so they must be there.
void NoShownController::Fly(int coins, std::vector<int> items, const Action& next) {
    const Ref<HomeView> home = HomeView::Instance;
    const auto fly = [coins, items, next] { GotRewardsEffect::Instance->MainShowRewards(coins, items, next); };
    if (!home || !home->IsUIOut()) return fly();
    home->OnMoveInCallBack = fly;
    home->UIMoveIn();
}

// At home where there is room for it; in a level what was open before comes back after it.
void NoShownController::Open(const std::function<Ref<Node>(PopType)>& popup) {
    if (const Ref<HomeView> home = HomeView::Instance) {
        const auto open = [this, popup] {
            popup(PopType::CloseAll)->Get<BaseView>()->OnDidDismiss.Add({this, &NoShownController::RunTasks});
        };
        return home->IsUIOut() && !home->IsMoving() ? open() : home->UIMoveOut(open);
    }
    UIMgr::Instance->SavePopStack();
    popup(PopType::HideParent)->Get<BaseView>()->OnDidDismiss.Add({this, [this] {
                                                                       UIMgr::Instance->ResumePopStack();
                                                                       RunTasks();
                                                                   }});
}

void NoShownController::ShowCake() {
    if (Cache.IsGameScene() && GameTypeMgr::Instance().GameState() == GameState::GameFail) {
        UIMgr::Instance->ClearAllViewStack();
        MainGame::Instance->PlayOn(CakeBalls);
    }
    EnumEvent::Dispatch(EventDefine::CakePackFinish);
}
