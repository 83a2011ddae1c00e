// The game's side of the purchase service: prices, one purchase at a time, and delivery. A paid order is granted
// exactly once, whenever the program ends.
#pragma once
#include <memory>
#include <string>

#include "core/singleton.h"
#include "engine/base/delegate.h"
#include "foundation/analytics/ta_events.h"
#include "services/sdk/purchase_service.h"

struct ShopBase;

class Store : public Singleton<Store> {
public:
    using Answer = Delegate<void(VLIAPErrorCode)>;
    Store();

    std::string PriceText(const ShopBase& product) const;  // the store's, else "$4.99"
    void RequestPrices();                                  // unless they are known or being fetched
    bool HasPrices() const { return _prices.has_value(); }
    Listeners<> OnPricesReceived;

    // The purchase is granted before the answer `None`. While one runs, another is ignored and gets no answer.
    void Buy(const ShopBase& product, TAPayScene scene, Answer answer);
    void DeliverOrders();
    void RebuildMaxPurchase();

private:
    void OnPrices(std::optional<PurchaseService::Prices> prices);
    void OnAnswer(VLIAPErrorCode code);

    std::unique_ptr<PurchaseService> _service;
    std::optional<PurchaseService::Prices> _prices;
    Answer _answer;
    bool _isFetching = false, _isBuying = false;
};
