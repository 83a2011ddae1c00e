// Every script in tests/flows is a test: the whole program plays it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "support/programs.h"
#include "support/temp_folder.h"

namespace {

namespace fs = std::filesystem;

std::vector<fs::path> FindScripts() {
    std::vector<fs::path> scripts;
    for (const auto& entry : fs::directory_iterator(ProjectFolder() / "tests/flows")) {
        if (entry.path().extension() == ".drive") scripts.push_back(entry.path());
    }
    std::ranges::sort(scripts);
    return scripts;
}

ProgramResult Play(const fs::path& script) {
    return RunProgram({BuildFolder() / "drive", script});
}

class Flows : public testing::TestWithParam<fs::path> {};

TEST_P(Flows, Play) {
    const auto [exitCode, output] = Play(GetParam());
    EXPECT_EQ(exitCode, 0) << output;
}

INSTANTIATE_TEST_SUITE_P(All, Flows, testing::ValuesIn(FindScripts()), [](const auto& info) {
    std::string name = info.param.stem();
    std::ranges::replace_if(
        name, [](char c) { return !std::isalnum(c); }, '_');
    return name;
});

TEST(Driver, StopsAtTheFirstThingThatIsNotSo) {
    const TempFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"wait 1", "hasn't been started"},
        {"start\nopen PopView/NameView\nexpect hidden NameView/Title\nwait x", ":3: expect hidden NameView/Title"},
        {"start\nopen PopView/NameView\ntap SaveBtn", "SaveBtn can't be tapped: it is switched off"},
        {"start\nopen Scene/LevelEditor\nswitch EditorPanel on\ntap SpriteBtn", "EditorPanel covers it"},
        {"start\nopen Scene/Choice\ntap ABtestGroup\ntap \"InputName\"\ntype \"x\"\nuntil text InputName/Text y 0.1",
         "after 0.1 seconds InputName/Text says \"x\""},
        {"jump", "jump is unknown"},
    };
    for (const auto& [script, reason] : cases) {
        WriteFile(folder / "script.drive", script);
        const auto [exitCode, output] = Play(folder / "script.drive");
        EXPECT_NE(exitCode, 0);
        EXPECT_NE(output.find(reason), output.npos) << output;
    }
}

}  // namespace
