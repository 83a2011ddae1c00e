#include "shop/cake_pack_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<CakePackModule> Registered;

}  // namespace

std::string CakePackModule::GetKey() const {
    return "cakePackinfo";
}
