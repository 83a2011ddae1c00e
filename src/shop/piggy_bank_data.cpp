#include "shop/piggy_bank_data.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<PiggyBankData> Registered;

}  // namespace

std::string PiggyBankData::GetKey() const {
    return "piggyBankinfo";
}
