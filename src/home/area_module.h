// The area being restored. Those before it are done, those behind it still locked.
#pragma once
#include <vector>

#include "foundation/json_encrypt_data.h"

struct AreaFields {
    int Id = 1;
    bool Lock = false;
    bool Received = false;           // its rewards were taken
    int CurFinishId = 0;             // a task just done whose followers aren't open yet
    std::vector<int> CurTaskIds;     // open tasks, in the order of the list
    std::vector<int> FinishTaskIds;  // in the order in which they were done
};

class AreaModule : public SavedFields<AreaFields> {
public:
    std::string GetKey() const override;
    void InitDefaultData() override;
};
