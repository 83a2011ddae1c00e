#include "foundation/app_purchase.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<AppPurchase> Registered;

}  // namespace

std::string AppPurchase::GetKey() const {
    return "purchase";
}
