#include "shop/store.h"

#include <fmt/core.h>

#include <algorithm>

#include "core/vl_thread.h"
#include "engine/platform/application.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "foundation/app_purchase.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/neighbours.h"
#include "foundation/saved_fields.h"
#include "foundation/user_module.h"
#include "services/service_page.h"
#include "shop/iap_observer.h"
#include "shop/install.h"
#include "shop/shop_conf.h"

namespace {

constexpr float AnswerTime = 0.7f;  // seconds after the player has decided

// What a store's server knows.
struct StoreFields {
    std::vector<IAPTransaction> Paid;  // and not delivered yet
    std::vector<IAPProductID> Bought;
};
class StoreRecord final : public SavedFields<StoreFields> {
public:
    std::string GetKey() const override { return "store"; }

    void Deliver() {
        while (!Paid.empty()) {
            const IAPTransaction order = Paid.front();
            Paid.erase(Paid.begin());
            if (!std::ranges::count(Bought, order.ProductID)) Bought.push_back(order.ProductID);
            Save();
            IAPObserver::GrantTransaction(order);
        }
    }
};
const RegisterRecord<StoreRecord> StoreRecordClass(RecordOwner::App, 2);
StoreRecord& Record() {
    return DataManager::Get<StoreRecord>();
}

void FindMaxPurchase() {
    auto& purchases = DataManager::Get<AppPurchase>();
    if (purchases.MaxPurchase > 0 || Record().Bought.empty()) return;
    for (const IAPProductID bought : Record().Bought) {
        const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(bought);
        if (product) purchases.MaxPurchase = std::max(purchases.MaxPurchase, product->Price());
    }
    purchases.Save();
}

// Asks whether the player will pay.
class StoreSheet final : public ServicePage {
public:
    void Ask(const std::string& price, Store::Answer decided) {
        _text->SetKey("^store_question", {price});
        _decided = std::move(decided);
        _yes->onClick.Add({this, [this] { Decide(StoreAnswer::Bought); }});
        _no->onClick.Add({this, [this] { Decide(StoreAnswer::UserCancelled); }});
    }
    bool OnEscapeClick() override {
        Decide(StoreAnswer::UserCancelled);
        return true;
    }

private:
    void Decide(StoreAnswer answer) {
        Close();
        std::exchange(_decided, {})(answer);
    }

    Part<Text> _text{this, "Sheet/Text"};
    Part<Button> _yes{this, "Sheet/Yes"}, _no{this, "Sheet/No"};
    Store::Answer _decided;
};
const Registered<StoreSheet> StoreSheetClass("StoreSheet");

// The service option "store.purchase" decides in driven runs: "bought", "cancelled", "offline" or "failed".
std::optional<StoreAnswer> Outcome() {
    const std::string option = ServiceOption("store.purchase", IsDriven() ? "bought" : "");
    constexpr std::pair<std::string_view, StoreAnswer> Answers[] = {{"bought", StoreAnswer::Bought},
                                                                    {"cancelled", StoreAnswer::UserCancelled},
                                                                    {"offline", StoreAnswer::ConnectionFailed},
                                                                    {"failed", StoreAnswer::Failed}};
    for (const auto& [name, answer] : Answers) {
        if (name == option) return answer;
    }
    return {};
}

}  // namespace

std::string Store::Price(IAPProductID product) {
    const ShopBase* sold = ConfigMgr::Get<ShopConf>().Find(product);
    return sold ? fmt::format("${:.2f}", sold->Price()) : "";
}

bool Store::Buy(IAPProductID product, TAPayScene scene, Answer answer) {
    if (_isAsking || Price(product).empty()) return false;
    _isAsking = true;
    _answer = std::move(answer);
    const int treasure = AskNeighbours().treasureRound();
    _order = {product, 1, scene, treasure > 0, treasure > 0 ? treasure : DataManager::Get<UserModule>().Level};

    if (const auto outcome = Outcome()) {
        OnDecided(*outcome);
    } else if (const Ref<Node> sheet = ServicePage::Open("View/StoreSheet")) {
        sheet->Get<StoreSheet>()->Ask(Price(product), {this, &Store::OnDecided});
    } else {
        OnDecided(StoreAnswer::Failed);
    }
    return true;
}

void Store::OnDecided(StoreAnswer answer) {
    if (answer == StoreAnswer::Bought) {
        Record().Paid.push_back(_order);
        Record().Save();
    }
    VLThread::RunOnMainThread({this,
                               [this, answer] {
                                   Record().Deliver();
                                   _isAsking = false;
                                   std::exchange(_answer, {})(answer);
                               }},
                              AnswerTime);
}

void OpenStore() {
    FindMaxPurchase();
    Record().Deliver();
}
