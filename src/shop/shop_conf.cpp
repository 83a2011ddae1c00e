#include "shop/shop_conf.h"

#include "foundation/config_rows.h"

std::string ShopConf::GetName() const {
    return "Shop";
}

float ShopBase::Price() const {
    return VLString::FloatValue(PriceUSD);
}
