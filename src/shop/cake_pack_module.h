#pragma once
#include <cstdint>

#include "foundation/json_encrypt_data.h"

struct CakePackFields {
    int CakeLevel = 1;             // 1 to 5, by the highest price paid so far
    bool CanOpenActivity = false;  // the offer begins when its page opens next
    bool IsOpenCakePack = false;
    int64_t CakeFinishTime = 0;  // Unix seconds
};

class CakePackModule : public SavedFields<CakePackFields> {
public:
    std::string GetKey() const override;
};
