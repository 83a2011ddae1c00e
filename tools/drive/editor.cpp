// What scripts can ask about the level editor's files.
#include "driver.h"
#include "engine/data/value.h"
#include "engine/platform/files.h"
#include "foundation/level_conf_mgr.h"

namespace {

std::string WhyNotInFile(Arguments& arguments) {
    const std::string text = ReadFile(LevelConfMgr::GetDefaultPath(arguments.Word())).value_or(""),
                      words = arguments.Word();
    return text.find(words) != text.npos ? "" : "the level's file holds: " + text;
}

void WriteLevel(Arguments& arguments) {
    const std::string file = LevelConfMgr::GetDefaultPath(arguments.Word());
    WriteFile(file, arguments.Word());
}

const DriveCondition edited("edited", "LEVEL \"PART OF ITS FILE\"", WhyNotInFile);
const DriveCommand edit("edit", "LEVEL \"ITS FILE\"", WriteLevel);

}  // namespace
