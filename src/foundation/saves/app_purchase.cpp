#include "foundation/saves/app_purchase.h"

#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<AppPurchase> AppPurchaseRecord(RecordOwner::App, 1);

}  // namespace

std::string AppPurchase::GetKey() const {
    return GlobalConfig::AppPurchaseDBName;
}

AppPurchase& Spending() {
    return DataManager::Get<AppPurchase>();
}
