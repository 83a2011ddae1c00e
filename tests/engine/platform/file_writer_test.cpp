/*
 * Checks that a writer which saves in the background keeps the newest bytes for each path and
 * doesn't lose them when the disk is full. Finish waits for the pending files, so a test can read
 * them right after it.
 */
#include "engine/platform/file_writer.h"

#include <gtest/gtest.h>

#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

TEST(FileWriter, TheNewestBytesWin) {
    const TempFolder folder;
    {
        FileWriter writer;
        for (int i = 0; i <= 200; i++) {
            writer.Write(folder / "one", std::to_string(i));
            writer.Write(folder / "two", std::to_string(-i));
        }
        writer.Finish();
        EXPECT_EQ(ReadFile(folder / "one"), "200");
        writer.Write(folder / "one", "last");
    }  // going away finishes what waits
    EXPECT_EQ(ReadFile(folder / "one"), "last");
    EXPECT_EQ(ReadFile(folder / "two"), "-200");
}

TEST(FileWriter, TriesAgainWithTheNextFileAndComplainsOnce) {
    const TempFolder folder;
    FileWriter writer;
    {
        // The disk counts as full until the end of this block, so both Finish calls fail.
        const FullDisk disk;
        writer.Write(folder / "one", "1");
        writer.Write(folder / "one", "2");
        writer.Finish();
        writer.Finish();
    }
    EXPECT_TRUE(Logged("one could not be written"));
    EXPECT_TRUE(TakeErrors().empty());
    writer.Write(folder / "two", "3");
    writer.Finish();
    // The next write retried the failed file too, with "2" and not the older "1".
    EXPECT_EQ(ReadFile(folder / "one"), "2");
    EXPECT_EQ(ReadFile(folder / "two"), "3");
}

}  // namespace
