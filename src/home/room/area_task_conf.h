// What there is to build in one area.
#pragma once
#include <vector>

#include "foundation/tables/config_base.h"

struct TaskConf {
    int Id = 0;
    int Cost = 1;          // stars
    std::string TaskName;  // the key of its text, without "^"
    std::string Icon;
    std::vector<int> PreIds;  // tasks that must be done before
};

class AreaTaskConf : public ConfigTable<int, TaskConf> {
public:
    explicit AreaTaskConf(int area) : _area(area) {}
    std::string GetName() const override;

    std::vector<int> GetTaskRearIds(int task) const;  // those that wait for it

private:
    const int _area;
};
