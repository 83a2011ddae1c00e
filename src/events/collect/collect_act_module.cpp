#include "events/collect/collect_act_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<CollectActModule> Registered;

}  // namespace

std::string CollectActModule::GetKey() const {
    return "collectact";
}
