// The main screens look the same however the renderer saves work. A difference lies in draw order, culling or atlases.
#include <gtest/gtest.h>
#include <png.h>

#include <algorithm>
#include <filesystem>
#include <span>

#include "support/programs.h"
#include "support/temp_folder.h"

namespace {

constexpr const char* Screens[] = {"home", "shop",  "wardrobe", "before-level", "wheel",
                                   "race", "tasks", "level",    "shot",         "victory"};
constexpr const char* Script = R"drive(
    tasks None
    start fresh
    until visible LevelBtn 20
    record user IsAcceptPrompt true
    record user IsShowWinSteak true
    record user Level 70
    area 2 6
    start
    until visible LevelBtn 20
    wait 3
    shot home.png
    tap "BottomBtnItem (1)"
    wait 2
    shot shop.png
    tap "BottomBtnItem (3)"
    wait 2
    shot wardrobe.png
    tap "BottomBtnItem (2)"
    wait 2
    tap LevelBtn
    wait 2
    shot before-level.png
    tap LevelsReady/Contain/Close
    wait 1
    tap TurntableButton
    wait 2
    shot wheel.png
    key back
    wait 2
    popup RaceStartView
    wait 2
    shot race.png
    key back
    wait 2
    popup TasksView
    wait 2
    shot tasks.png
    key back
    wait 2
    level 70
    until ready 30
    wait 1
    shot level.png
    play 2
    energy red
    shot shot.png
    win
    wait 1
    tap 540 300
    until visible GetStars 10
    wait 2
    shot victory.png
)drive";

struct Screenshot {
    size_t width = 0, height = 0;
    std::vector<uint8_t> bytes;  // RGBA
};
Screenshot ReadScreenshot(const std::string& file) {
    png_image image = {.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_file(&image, file.c_str())) return {};
    image.format = PNG_FORMAT_RGBA;
    Screenshot shot = {image.width, image.height, std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
    png_image_finish_read(&image, nullptr, shot.bytes.data(), 0, nullptr);
    return shot;
}

// Pixels that differ by more than rounding
size_t CountDifferent(const Screenshot& a, const Screenshot& b) {
    size_t count = 0;
    for (size_t i = 0; i < a.bytes.size(); i += 4) {
        count +=
            !std::equal(&a.bytes[i], &a.bytes[i] + 4, &b.bytes[i], [](int x, int y) { return std::abs(x - y) <= 1; });
    }
    return count;
}

TEST(Drawing, MainScreensLookTheSameWithoutBatchingCullingAndAtlases) {
    struct Way {
        std::string name, option;
        // Without atlases the sampler rounds the texture coordinates of turned and shrunk pictures differently.
        size_t mostDifferent = 0;
    };
    const Way ways[] = {{"usual", "# as in the game"},
                        {"no-batching", "set drive.batching off"},
                        {"no-atlases", "set drive.atlases off", 100}};
    const std::filesystem::path folder = BuildFolder() / "failed/drawing";
    std::filesystem::remove_all(folder);
    std::vector<std::unique_ptr<ChildProcess>> runs;
    for (const Way& way : ways) {
        const std::filesystem::path script = folder / way.name / "script.drive";
        WriteFile(script, way.option + Script);
        const std::vector<std::string> command = {"--chdir=" + (folder / way.name).string(), BuildFolder() / "drive",
                                                  script};
        runs.push_back(std::make_unique<ChildProcess>(command));
    }
    for (const auto& run : runs) {
        const auto [exitCode, output] = run->Wait();
        ASSERT_EQ(exitCode, 0) << output;
    }
    for (const std::string name : Screens) {
        const Screenshot usual = ReadScreenshot(folder / "usual" / (name + ".png"));
        ASSERT_EQ(usual.width, 1080u) << name;
        for (const Way& way : std::span(ways).subspan(1)) {
            const std::string file = folder / way.name / (name + ".png");
            const Screenshot other = ReadScreenshot(file);
            ASSERT_EQ(usual.bytes.size(), other.bytes.size()) << file;
            EXPECT_LE(CountDifferent(usual, other), way.mostDifferent) << file;
        }
    }
    if (!HasFailure()) std::filesystem::remove_all(folder);
}

}  // namespace
