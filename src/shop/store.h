// In-app purchases: fetches prices, runs one purchase at a time and delivers paid orders. An order is granted exactly
// once, even if the game quits or crashes midway.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/singleton.h"
#include "engine/base/delegate.h"
#include "foundation/analytics/ta_events.h"
#include "services/sdk/purchase_service.h"

struct ShopBase;

class Store : public Singleton<Store> {
public:
    using Callback = Delegate<bool(VLIAPErrorCode)>;  // returns whether it presents the purchase to the player
    Store();

    // The store's price; "AED 109.99" if the fonts lack its currency sign or digits; US dollars until it is known.
    std::string PriceText(const ShopBase& product) const;
    void RequestPrices();  // unless they are known or being fetched
    bool HasPrices() const { return _prices.has_value(); }
    Listeners<> OnPricesReceived;

    // On success the product is granted before `callback` gets `None`, which it also gets if this attempt failed but an
    // earlier one was approved meanwhile. A call during another purchase is ignored, and its callback is never called.
    void Buy(const ShopBase& product, TAPayScene scene, Callback callback);
    // Grants the paid orders, saves, then consumes them. Returns the products that it granted.
    std::vector<const ShopBase*> DeliverOrders();
    void RebuildMaxPurchase();  // restores the largest purchase from the store's history if it is unset

private:
    void OnPrices(std::optional<PurchaseService::Prices> prices);
    void OnPurchaseResult(VLIAPErrorCode code);
    void OnPause(bool isPaused);  // on the return from the background, delivers what the store has approved meanwhile

    std::unique_ptr<PurchaseService> _service;
    std::optional<PurchaseService::Prices> _prices;
    Callback _callback;
    const ShopBase* _buying = nullptr;  // null while no purchase runs
    bool _isFetching = false;
};
