/*
 * Names the task table after its area, "Area3" for area 3, and finds a task's successors by
 * scanning all rows, since a row stores only its prerequisites.
 */
#include "home/room/area_task_conf.h"

#include <algorithm>

#include "foundation/tables/config_rows.h"

std::string AreaTaskConf::GetName() const {
    return "Area" + std::to_string(_area);
}

std::vector<int> AreaTaskConf::GetTaskRearIds(int task) const {
    std::vector<int> found;
    for (const auto& [id, row] : Rows()) {
        if (std::count(row.PreIds.begin(), row.PreIds.end(), task)) found.push_back(id);
    }
    return found;
}
