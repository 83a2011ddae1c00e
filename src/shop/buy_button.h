// Sells one product: shows its price, asks the store, and says thank you or why not.
#pragma once
#include "engine/scene/component.h"

enum class IAPProductID;
enum class TAPayScene;

class BuyButton final : public Component {
public:
    struct Fields {
        IAPProductID product{};
        TAPayScene scene{};  // for reports; none: from where the shop was opened
    } fields;
    void Sell(IAPProductID product, TAPayScene scene);

    void OnEnable() override;
    void OnStart() override;

private:
    void OnBuyClicked();
};
