#include "events/treasure/medal_conf.h"

#include "foundation/config_rows.h"

std::string MedalConf::GetName() const {
    return "MedalConf";
}
