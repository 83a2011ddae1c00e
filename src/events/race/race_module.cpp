#include "events/race/race_module.h"

#include "foundation/data_manager.h"
#include "foundation/saved_fields.h"

namespace {

const RegisterRecord<RaceModule> Registered;

}  // namespace

std::string RaceModule::GetKey() const {
    return "raceinfo";
}
