// Configuration table of one area's building tasks.
#pragma once
#include <vector>

#include "foundation/tables/config_base.h"

struct TaskConf {
    int Id = 0;
    int Cost = 1;          // stars
    std::string TaskName;  // text key, without "^"
    std::string Icon;
    std::vector<int> PreIds;  // prerequisite tasks
};

class AreaTaskConf : public ConfigTable<int, TaskConf> {
public:
    explicit AreaTaskConf(int area) : _area(area) {}
    std::string GetName() const override;

    std::vector<int> GetTaskRearIds(int task) const;  // the tasks that have it as a prerequisite

private:
    const int _area;
};
