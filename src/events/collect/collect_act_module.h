// The collect event: what won levels gathered in the present period. Times are Unix seconds.
#pragma once
#include <cstdint>

#include "foundation/json_encrypt_data.h"

enum class CollectType { Tomato, Drop };

struct CollectActFields {
    int GrandTotalNum = 0;  // periods begun so far
    int CompleteLv = 0;     // levels won in this one
    int CollectNum = 0;
    CollectType Type{};
    int64_t PeriodsEndTime = 0;
    int64_t PeriodsBeginTime = 0;
    int CacheNum = 0;        // gathered in the last level and not yet counted
    int CacheDouble = 1;     // times what
    int CacheDifficMul = 1;  // and times what
};

class CollectActModule : public SavedFields<CollectActFields> {
public:
    std::string GetKey() const override;
};
