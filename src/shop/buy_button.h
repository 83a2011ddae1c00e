// Sells one product: shows its price, starts the purchase, and opens the popup for the outcome of any purchase that
// ends while it listens.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/scene/component.h"

enum class IAPProductID;
enum class TAPayScene;
struct PurchaseOutcome;

// Where a button stands. It decides what a purchase does to the popups and to the home's task queue.
enum class Seller { ShopItem, ShopOffer, GoldPass, GoldPassStrip, Piggy, Cake, CakeStrip, Season, Lives };
inline std::array<std::string_view, 9> NamesOf(Seller) {
    return {"shop-item",  "shop-offer", "gold-pass", "gold-pass-strip", "piggy", "cake",
            "cake-strip", "season",     "lives"};
}

class BuyButton final : public Component {
public:
    struct Fields {
        Seller seller{};
        std::vector<std::string> price;  // paths of the texts that show it
        IAPProductID product{};
        TAPayScene scene{};  // for analytics; none: from where the shop was opened
    } fields;

    void Sell(IAPProductID product, TAPayScene scene = {});
    void UpdatePrice();
    void CleanIAP();  // stops listening for prices and outcomes

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    Routine DelayInitIAP();
    void InitIAP();
    void OnBuyClicked();
    void OnOutcome(PurchaseOutcome& outcome);
    void PurchaseCompleted();

    bool _isAddedListener = false;
    int64_t _cdTime = 0;  // Unix seconds of the last accepted click
};
