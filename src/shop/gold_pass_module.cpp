#include "shop/gold_pass_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<GoldPassModule> Registered;

}  // namespace

std::string GoldPassModule::GetKey() const {
    return "goldPassinfo";
}
