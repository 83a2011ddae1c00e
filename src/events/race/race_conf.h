// Every number of the race.
#pragma once
#include <vector>

#include "foundation/config_base.h"

struct RaceConfBase {
    int Id = 0;
    std::string Num;
    std::string Str;
};

class RaceConf : public ConfigTable<std::string, RaceConfBase> {
public:
    std::string GetName() const override;
    std::string GetFilePath() const override;  // players from old versions keep their table

    std::string GetNum(const std::string& key) const;         // "" for a missing key
    std::vector<int> GetArray(const std::string& key) const;  // empty for a missing key
};
