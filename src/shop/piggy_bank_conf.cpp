#include "shop/piggy_bank_conf.h"

#include "foundation/config_rows.h"

std::string PiggyBankConf::GetName() const {
    return "PiggyBankConf";
}
