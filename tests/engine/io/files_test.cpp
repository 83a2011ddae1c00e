/*
 * Checks that whole files are written or left as they were, and that assets are found by their key
 * below the assets folder.
 */
#include "engine/io/files.h"

#include <gtest/gtest.h>

#include "support/temp_folder.h"

namespace {

TEST(Files, AFailedWriteLeavesTheOldContent) {
    const TempFolder folder;
    const std::string path = folder / "deep/er/file";
    EXPECT_FALSE(ReadFile(path));
    // The length is given because the text holds a zero byte: 3 + 1 + 5 = 9. Missing folders are
    // created on the way.
    EXPECT_TRUE(WriteFile(path, std::string_view("old\0bytes", 9)));
    std::string error;
    {
        const FullDisk disk(4);
        EXPECT_FALSE(WriteFile(path, "new bytes", &error));
    }
    EXPECT_EQ(error, "File too large");
    EXPECT_EQ(ReadFile(path), std::string("old\0bytes", 9));
    // The temporary file beside the target must not outlive the failure.
    EXPECT_FALSE(FileExists(path + ".new"));
    EXPECT_FALSE(WriteFile(path + "/below", "a file is no folder"));
    EXPECT_FALSE(ReadFile(folder / "deep"));
}

TEST(Files, ReadsAssetsByKey) {
    const TempFolder folder;
    ProgramFolders().assets = folder / "assets";
    WriteFile(folder / "assets/Levels/12.txt", "{}");
    EXPECT_EQ(ReadAsset("Levels/12.txt"), "{}");
    EXPECT_FALSE(ReadAsset("Levels/13.txt"));
}

}  // namespace
