/*
 * Reads the contents of boxes and finds the key cost of a box level, with two alternating rows for
 * levels beyond the table.
 */
#include "events/treasure/treasure_gift_conf.h"

#include "foundation/tables/config_rows.h"

bool ReadValue(const Value& from, BoxContents& to) {
    std::vector<int> flat;
    if (!ReadRecord(from, flat).empty()) return false;
    // The list 1, 5, 2 is read as 1, 5.
    if (flat.size() % 2) flat.pop_back();
    to = {ParseRewards(flat)};
    return true;
}

std::string TreasureGiftConf::GetName() const {
    return "TreasureGiftConf";
}

int TreasureGiftConf::ReturnNeedKey(int level) const {
    if (level < 1) return 0;
    constexpr int Even = 22, Odd = 23;  // rows for boxes beyond the table
    const TreasureGiftBaseConf* row = Find(level);
    // Without rows of their own, level 30 uses row 22 and level 31 row 23.
    if (!row) row = Find(level % 2 ? Odd : Even);
    return row ? row->KeyNum : 0;
}
