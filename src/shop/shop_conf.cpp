#include "shop/shop_conf.h"

#include "foundation/tables/config_rows.h"

std::string ShopConf::GetName() const {
    return "Shop";
}

float ShopBase::Price() const {
    return VLString::FloatValue(PriceUSD);
}

std::optional<int> ShopBase::FinalCount(PropID item) const {
    if (Rewards.empty() || Rewards.back().id != item) return {};
    return Rewards.back().count;
}

const ShopBase* ShopConf::FindInStore(std::string_view productId) const {
    for (const auto& [id, product] : Rows()) {
        if (product.ProductID == productId) return &product;
    }
    return nullptr;
}

std::string ShopConf::GetProductName(IAPProductID id) const {
    const ShopBase* product = GetPropBase(id);
    return product ? product->ProductName : "";
}
