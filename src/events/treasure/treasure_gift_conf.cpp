#include "events/treasure/treasure_gift_conf.h"

#include "foundation/config_rows.h"

std::string TreasureGiftConf::GetName() const {
    return "TreasureGiftConf";
}
