#include "home/area_conf.h"

#include "foundation/config_rows.h"

std::string AreaConf::GetName() const {
    return "AreaList";
}
