#include "foundation/app_purchase.h"

#include "foundation/data_manager.h"
#include "foundation/global_config.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<AppPurchase> AppPurchaseRecord(RecordOwner::App, 1);

}  // namespace

std::string AppPurchase::GetKey() const {
    return GlobalConfig::AppPurchaseDBName;
}
