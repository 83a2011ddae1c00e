#include "events/treasure/gift_bag_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<GiftBagModule> Registered;

}  // namespace

std::string GiftBagModule::GetKey() const {
    return "giftroom";
}
