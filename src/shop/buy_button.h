// Purchase button for one product: shows the price and starts the purchase. While subscribed, it opens the success or
// failure popup for any purchase that ends.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/scene/component.h"

enum class IAPProductID;
enum class TAPayScene;
struct PurchaseOutcome;
struct ShopBase;

// The screen that holds a button. It decides how a purchase affects the popup stack and the home's task queue.
enum class Seller { ShopItem, ShopOffer, GoldPass, GoldPassStrip, Piggy, Cake, CakeStrip, Season, Lives };
inline std::array<std::string_view, 9> NamesOf(Seller) {
    return {"shop-item",  "shop-offer", "gold-pass", "gold-pass-strip", "piggy", "cake",
            "cake-strip", "season",     "lives"};
}

class BuyButton final : public Component {
public:
    struct Fields {
        Seller seller{};
        std::vector<std::string> price;  // paths of the price labels
        IAPProductID product{};
        TAPayScene scene{};  // for analytics; if unset, the scene that opened the shop
    } fields;

    void Sell(IAPProductID product, TAPayScene scene = {});
    void UpdatePrice();
    void CleanIAP();  // stops listening for prices and outcomes
    // Opens the success popup if its own product is among these. Returns whether it did.
    bool PresentIfSold(const std::vector<const ShopBase*>& products);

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

// For granted purchases that the tapped button didn't present: its popup was closed, or the store approved them later.
// An open offer of the same pack presents them; in a level, any open offer does. Otherwise the success popup opens at
// home as soon as nothing else goes on. In a level only the counters change and the popup follows at home, except that
// a piggy bank opens it over the level's own popup.
void PresentLatePurchases(const std::vector<const ShopBase*>& products);
