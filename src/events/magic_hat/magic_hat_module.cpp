#include "events/magic_hat/magic_hat_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<MagicHatModule> Registered;

}  // namespace

std::string MagicHatModule::GetKey() const {
    return "magicHatinfo";
}
