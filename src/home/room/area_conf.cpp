/*
 * Supplies the name of the table that lists the areas.
 */
#include "home/room/area_conf.h"

#include "foundation/tables/config_rows.h"

std::string AreaConf::GetName() const {
    return "AreaList";
}
