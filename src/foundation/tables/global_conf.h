// Table of global tuning values, keyed by global_config.h: GlobalConf::GetInt(GlobalConfig::SignOpenLevel).
#pragma once
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "foundation/tables/config_base.h"

enum class PropID;

struct GlobalConfBase {
    int Id = 0;
    int Num = 0;
    std::optional<std::string> Str;
};

class GlobalConf : public ConfigTable<std::string, GlobalConfBase> {
public:
    std::string GetName() const override;

    static int GetInt(const std::string& key);             // 0 for a missing key
    static std::string GetString(const std::string& key);  // "" for a missing key
    // The numbers of "1,50,3"; an invalid entry reads as 0. Empty for a missing key.
    static std::span<const int> GetArray(const std::string& key);
    // The array's number at `index`, or its last one beyond that; `otherwise` if it is empty.
    static int GetAt(const std::string& key, int index, int otherwise);

    // Unix time at which the garden's present event ends; 0 if there is none. Players join until then.
    static int64_t GetTreasureEnd();

    static int GetPropUnlockLv(PropID item);  // the unlock level; 0 if the item is never locked
    static bool IsLock(PropID item, int level) { return level < GetPropUnlockLv(item); }

protected:
    std::string Parse(const Value& table) override;

private:
    std::unordered_map<std::string, std::vector<int>> _lists;
};
