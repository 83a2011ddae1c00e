#include "shop/piggy_bank_conf.h"

#include "foundation/tables/config_mgr.h"
#include "foundation/tables/config_rows.h"

std::string PiggyBankConf::GetName() const {
    return "PiggyBankConf";
}

const PiggyBankBase& PiggyBankConf::Tier(int level) const {
    static const PiggyBankBase None;
    const PiggyBankBase* row = level >= 1 ? GetPiggyBase(level) : nullptr;
    return row ? *row : None;
}

const PiggyBankConf& PiggyTiers() {
    return ConfigMgr::Get<PiggyBankConf>();
}
