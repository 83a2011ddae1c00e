#include "events/collect/collect_award_conf.h"

#include "foundation/config_rows.h"

std::string CollectAwardConf::GetName() const {
    return "CollectAwardConf";
}

std::string CollectDropConf::GetName() const {
    return "CollectDropConf";
}
