/*
 * Sells products through the purchase service and turns its open orders into grants. A purchase
 * starts in Buy, comes back through OnPurchaseResult and ends in DeliverOrders, which also handles
 * orders left open by earlier attempts; OpenStore and the return from the background run the same
 * delivery. While _buying is set, a second purchase and the background delivery stay out. The
 * saved ledger of order IDs links one delivery to the next, and its order of steps matters: grant,
 * save, consume.
 */
#include "shop/store.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/io/file_writer.h"
#include "engine/platform/application.h"
#include "engine/text/fonts.h"
#include "foundation/saves/app_purchase.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/sdk.h"
#include "foundation/tables/config_mgr.h"
#include "scenes/neighbours.h"
#include "shop/buy_button.h"
#include "shop/iap_observer.h"
#include "shop/install.h"
#include "shop/shop_conf.h"

namespace {

// Saved together with the grant, so an order that the store still reports after a crash isn't granted again.
struct OrderLedgerFields {
    std::vector<std::string> Granted;
};
class OrderLedger final : public SavedFields<OrderLedgerFields> {
public:
    std::string GetKey() const override { return "store"; }
};
const RegisterRecord<OrderLedger> OrderLedgerRecord(RecordOwner::App, 2);

// Describes where the player is at the moment of buying. It travels as the order's payload, so
// TransactionOf can restore it even if the order is delivered much later.
TAEventPay MakePayRecord(const ShopBase& product, TAPayScene scene) {
    TAEventPay pay = {.ProductID = int(product.ID), .PriceInUSD = product.Price(), .PayScene = scene};
    if (const std::optional<int> round = Neighbours::joinedTreasureRound()) {
        pay.SetLevel(TALevelType::Treasure, *round);
    } else {
        pay.SetLevel(TALevelType::Main, User().Level);
    }
    return pay;
}

// An order whose payload can't be read still gives a transaction, but without EventPay; reading
// into a local keeps a half-read record out of it.
IAPTransaction TransactionOf(const StoreOrder& order, const ShopBase& product) {
    IAPTransaction bought = {product.ID, order.Quantity};
    TAEventPay pay;
    if (ReadRecord(ParseJson(order.Payload, nullptr), pay).empty()) bought.EventPay = pay;
    return bought;
}

}  // namespace

Store::Store() : _service(MakeSdk<PurchaseService>()) {
    OnApplicationPause().Add({this, &Store::OnPause});
}

std::string Store::PriceText(const ShopBase& product) const {
    if (!_prices || !_prices->contains(product.ProductID)) return fmt::format("${:.2f}", product.Price());
    const StorePrice& price = _prices->at(product.ProductID);
    if (Fonts::CanDraw(price.Text)) return price.Text;
    // Whole amounts lose their decimals: 110.0 gives "AED 110", while 109.5 gives "AED 109.50".
    const int decimals = price.Amount == std::floor(price.Amount) ? 0 : 2;
    return fmt::format("{} {:.{}f}", price.Currency, price.Amount, decimals);
}

void Store::RequestPrices() {
    if (_prices || std::exchange(_isFetching, true)) return;
    std::vector<std::string> products;
    for (const auto& [id, product] : ConfigMgr::Get<ShopConf>().AllConfs()) products.push_back(product.ProductID);
    _service->RequestPrices(products, OnMainThread(this, &Store::OnPrices));
}

void Store::OnPrices(std::optional<PurchaseService::Prices> prices) {
    // Cleared after a failed fetch as well, so that a later RequestPrices can try again.
    _isFetching = false;
    _prices = std::move(prices);
    if (_prices) OnPricesReceived();
}

void Store::Buy(const ShopBase& product, TAPayScene scene, Callback callback) {
    if (_buying) return;
    // Compared by address with the results of FindInStore later, so `product` must be the table's
    // own entry and not a copy.
    _buying = &product;
    _callback = std::move(callback);
    _service->Buy(product.ProductID, PriceText(product), PrintJson(WriteRecord(MakePayRecord(product, scene))),
                  OnMainThread(this, &Store::OnPurchaseResult));
}

void Store::OnPurchaseResult(VLIAPErrorCode code) {
    const std::vector<const ShopBase*> granted = DeliverOrders();
    if (std::ranges::count(granted, std::exchange(_buying, nullptr))) code = VLIAPErrorCode::None;
    // _buying and _callback are both emptied before the callback runs, so it can start another
    // purchase.
    const bool isPresented = std::exchange(_callback, {})(code);
    if (!isPresented && !granted.empty()) PresentLatePurchases(granted);
}

void Store::OnPause(bool isPaused) {
    if (isPaused || _buying) return;  // a running purchase delivers its order when it ends
    const std::vector<const ShopBase*> granted = DeliverOrders();
    if (!granted.empty()) PresentLatePurchases(granted);
}

std::vector<const ShopBase*> Store::DeliverOrders() {
    const std::vector<StoreOrder> orders = _service->OpenOrders();
    if (orders.empty()) return {};
    std::vector<const ShopBase*> products;
    auto& ledger = DataManager::Get<OrderLedger>();
    // Drops the orders that have been consumed.
    const std::vector<std::string> granted = std::exchange(ledger.Granted, {});
    // With A and B in the old ledger and B and C open, A is dropped, B is kept without a new
    // grant, and C is granted and returned.
    for (const StoreOrder& order : orders) {
        const ShopBase* product = ConfigMgr::Get<ShopConf>().FindInStore(order.ProductID);
        if (!product) {
            LogWarning("product {} was paid, but is not sold", order.ProductID);  // it stays open for a later version
            continue;
        }
        // Comes before the duplicate check: a repeated order that fell out of the ledger would be
        // granted again by the next delivery.
        ledger.Granted.push_back(order.OrderID);
        if (std::ranges::count(granted, order.OrderID)) continue;
        IAPObserver::GrantTransaction(TransactionOf(order, *product));
        products.push_back(product);
    }
    ledger.Save();
    // Don't consume the orders until their grants are on disk.
    if (SaveWriter().Finish()) {
        // If the write failed, the orders stay open, and a later delivery consumes them without a
        // second grant.
        for (const std::string& order : ledger.Granted) _service->Consume(order);
    }
    return products;
}

void Store::RebuildMaxPurchase() {
    auto& purchases = Spending();
    if (purchases.MaxPurchase > 0) return;
    for (const std::string& bought : _service->History()) {
        if (const ShopBase* product = ConfigMgr::Get<ShopConf>().FindInStore(bought)) purchases.Raise(product->Price());
    }
}

void OpenStore() {
    // Goes first because it does nothing once MaxPurchase is above zero.
    Store::Instance().RebuildMaxPurchase();
    Store::Instance().DeliverOrders();
}
