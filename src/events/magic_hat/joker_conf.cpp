#include "events/magic_hat/joker_conf.h"

#include "foundation/tables/config_rows.h"

std::string JokerConf::GetName() const {
    return "JokerConf";
}

std::vector<int> JokerConf::GetJokerProNums() const {
    if (Rows().empty()) return {225, 250, 275, 300, 350};
    std::vector<int> chances;
    for (const JokerBase* row; (row = Find(int(chances.size()) + 1));) chances.push_back(row->JokerPro);
    return chances;
}
