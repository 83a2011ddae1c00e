// Runs each driver script in tests/flows as an end-to-end test.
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
        {"start\nopen Scene/LevelEditor\nswitch EditorPanel on\ntap SpriteBtn", "EditorPanel/BulletView/Box covers it"},
        {"start\nopen Scene/Choice\ntap ABtestGroup\ntap \"InputName\"\ntype \"x\"\nuntil text InputName/Text y 0.1",
         "after 0.1 seconds InputName/Text says \"x\""},
        {"jump", "jump is unknown"},
        {"wait {Shop.201.Coin}", "there is no field Coin"},
        {"start\nset drive.patience 1\nwait 10000000", ":3: wait 10000000\n    it hangs"},
    };
    for (const auto& [script, reason] : cases) {
        WriteFile(folder / "script.drive", script);
        const auto [exitCode, output] = Play(folder / "script.drive");
        EXPECT_NE(exitCode, 0);
        EXPECT_NE(output.find(reason), output.npos) << output;
    }
}

// A condition that can't fail would make every flow that uses it worthless.
TEST(Driver, EveryConditionTellsTrueFromFalse) {
    const TempFolder folder;
    WriteFile(folder / "script.drive", R"(
        start fresh
        until visible HomeView
        expect not visible Nowhere
        expect not hidden HomeView
        expect not gone HomeView
        expect not text HomeView "nothing of the kind"
        expect not log "nothing of the kind"
        expect not quit
        expect not ready
        expect not lives 1
        expect not item 1 7
        expect not record user Level 7
        expect report qz_app_start
        expect not report nothing_of_the_kind
        expect not report qz_app_start nothing 1
        expect not user nothing 1
        expect not sound get_props
        reward 50 1
        until sound get_props
        expect not sound get_props
        forget
        expect not report qz_app_start
        expect memory 100000
    )"
#ifndef __SANITIZE_ADDRESS__
                                       "expect not memory -100000"
#endif
    );
    const auto [exitCode, output] = Play(folder / "script.drive");
    EXPECT_EQ(exitCode, 0) << output;
}

}  // namespace
