#include "events/magic_hat/joker_conf.h"

#include "foundation/config_rows.h"

std::string JokerConf::GetName() const {
    return "JokerConf";
}
