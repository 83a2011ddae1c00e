// Script commands and conditions for the editors and their files.
#include <filesystem>

#include "driver.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "foundation/application_helper.h"
#include "foundation/tables/level_conf_mgr.h"

namespace {

std::string WhyNotInFile(Arguments& arguments) {
    const std::string text = ReadFile(LevelConfMgr::GetDefaultPath(arguments.Word())).value_or(""),
                      words = arguments.Word();
    return text.find(words) != text.npos ? "" : "the level's file contains: " + text;
}

void WriteLevel(Arguments& arguments) {
    const std::string file = LevelConfMgr::GetDefaultPath(arguments.Word());
    WriteFile(file, arguments.Word());
}

// A file in a folder's place makes every save into that folder fail.
void Obstruct(Arguments& arguments) {
    const std::string folder = ApplicationHelper::PersistentDataPath() + "/" + arguments.Word();
    std::filesystem::remove_all(folder);
    WriteFile(folder, "");
}

const DriveCommand obstruct("obstruct", "FOLDER", Obstruct);
const DriveCondition edited("edited", "LEVEL \"PART OF ITS FILE\"", WhyNotInFile);
const DriveCommand edit("edit", "LEVEL \"ITS FILE\"", WriteLevel);

}  // namespace
