#include "home/area_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<AreaModule> Registered;

}  // namespace

std::string AreaModule::GetKey() const {
    return "area";
}

void AreaModule::InitDefaultData() {
    CurTaskIds = {1};
}
