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
#include "shop/cake_pack_module.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int CakeBalls = 5;  // to go on with, for who bought it after a defeat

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
        ShowRewards(IAPProductID::GoldPass, next);
    } else if (!_secondPacks.empty()) {
        const IAPProductID pack = _secondPacks.front();
        _secondPacks.erase(_secondPacks.begin());
        ShowRewards(pack, next);
    } else if (std::exchange(_hasPiggy, false)) {
        Open("PiggyReceive", next);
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

// In a level what was open before comes back after it.
void NoShownController::Open(const char* view, const Action& next) {
    if (HomeView::Instance) return HomeView::Instance->Open({view, PopType::CloseAll, PopupStyle::None});
    UIMgr::Instance->SavePopStack();
    const Ref<Node> opened = UIMgr::Instance->PopView(view, PopType::HideParent, PopupStyle::None);
    opened->Get<BaseView>()->OnDidDismiss.Add([next] {
        UIMgr::Instance->ResumePopStack();
        next();
    });
}

void NoShownController::ShowCake() {
    if (Cache.IsGameScene() && GameTypeMgr::Instance().GameState() == GameState::GameFail) {
        UIMgr::Instance->ClearAllViewStack();
        MainGame::Instance->PlayOn(CakeBalls);
    }
    EnumEvent::Dispatch(EventDefine::CakePackFinish);
}

void NoShownController::ShowRewards(IAPProductID product, const Action& next) {
    const ShopBase* sold = ConfigMgr::Get<ShopConf>().Find(product);
    std::vector<int> rewards = sold->Rewards;
    const size_t last = rewards.size() - 2;
    if (rewards.size() < 2 || PropID(rewards[last]) != PropID::RoleClothes) return Fly(sold->Coins, rewards, next);
    const int outfit = rewards.back();
    rewards.resize(last);
    if (sold->Coins) rewards.insert(rewards.begin(), {int(PropID::Gold), sold->Coins});
    UIMgr::Instance->SavePopStack();
    const Ref<RewardsAllShowView> view = ShowNewOutfit(outfit, PopType::HideParent, rewards);
    if (!view) return next();
    view->OnDidDismiss.Add([next] {
        UIMgr::Instance->ResumePopStack();
        next();
    });
}
