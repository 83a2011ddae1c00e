/*
 * Checks a writer that takes file contents at once and puts them on disk in the background. Writes
 * collect until NextFrame or Finish closes the frame, or until the writer is destroyed. The tests
 * block a target with a full disk or with a folder of the same name, and then look at what is
 * retried, what is logged and what the journal named "unfinished" brings back through Recover.
 */
#include "engine/io/file_writer.h"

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
    }  // the destructor flushes pending writes
    EXPECT_EQ(ReadFile(folder / "one"), "last");
    EXPECT_EQ(ReadFile(folder / "two"), "-200");
}

TEST(FileWriter, RetriesWithTheNextSaveAndLogsOnce) {
    const TempFolder folder;
    FileWriter writer;
    {
        const FullDisk disk;
        writer.Write(folder / "one", "1");
        writer.Write(folder / "one", "2");
        writer.Finish();
        writer.Finish();
    }
    EXPECT_TRUE(Logged("one could not be written"));
    // Two Finish calls failed on the full disk, but no second message may be left over.
    EXPECT_TRUE(TakeErrors().empty());
    writer.Write(folder / "two", "3");
    writer.Finish();
    // The write of "two" also brought the failed "one" along, with its newest bytes.
    EXPECT_EQ(ReadFile(folder / "one"), "2");
    EXPECT_EQ(ReadFile(folder / "two"), "3");
}

TEST(FileWriter, AFrameIsWrittenWhenItHasEnded) {
    const TempFolder folder;
    FileWriter writer;
    writer.NextFrame();
    writer.Write(folder / "stars", "4");
    writer.Write(folder / "window", "new");
    // Gives the background time to write too early, which the next two checks would notice.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    EXPECT_FALSE(FileExists(folder / "stars"));
    EXPECT_FALSE(FileExists(folder / "window"));
    writer.NextFrame();
    // Waits up to about five seconds for the file written last; "stars" is then read without a
    // wait of its own, so it has to be in place first.
    for (int i = 0; i < 1000 && !FileExists(folder / "window"); i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(ReadFile(folder / "stars"), "4");
    EXPECT_TRUE(FileExists(folder / "window"));
    writer.Write(folder / "stars", "3");
    writer.Finish();
    EXPECT_EQ(ReadFile(folder / "stars"), "3");
}

TEST(FileWriter, TheWritesOfAFrameAreOneTransaction) {
    const TempFolder folder;
    const auto pay = [&](FileWriter& writer) {
        writer.Write(folder / "order", "paid");
        writer.Write(folder / "coins", "100");
    };
    {
        FileWriter writer;
        // A folder that isn't empty can't be replaced by a file, so "coins" fails while "order"
        // succeeds.
        std::filesystem::create_directories(folder / "coins/in the way");
        pay(writer);
        writer.Finish();
        EXPECT_TRUE(Logged("coins could not be written"));
        EXPECT_EQ(ReadFile(folder / "order"), "paid");
        // Keeps a copy of the journal with both writes, because the next successful Finish removes
        // the original.
        std::filesystem::copy_file(folder / "unfinished", folder / "kept");
        std::filesystem::remove_all(folder / "coins");
        writer.Write(folder / "coins", "70");  // spent since
        writer.Finish();
        EXPECT_EQ(ReadFile(folder / "coins"), "70");
        EXPECT_FALSE(FileExists(folder / "unfinished"));
    }
    // as if the program had crashed between the two writes
    std::filesystem::rename(folder / "kept", folder / "unfinished");
    std::filesystem::remove(folder / "coins");
    FileWriter().Recover(folder.path);
    EXPECT_EQ(ReadFile(folder / "coins"), "100");
    // With the journal used up, a second Recover has nothing to do: just "order" and "coins"
    // remain.
    FileWriter().Recover(folder.path);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 2);
}

TEST(FileWriter, AfterAFailedWriteTheJournalLosesAndRollsBackNothing) {
    const TempFolder folder;
    {
        FileWriter writer;
        std::filesystem::create_directories(folder / "items/in the way");
        const std::map<std::string, std::string> frames[] = {
            {{"level", "1"}, {"items", "rocket"}}, {{"coins", "5"}, {"stars", "6"}}, {{"level", "2"}}};
        // Each Finish closes one frame, so the failed "items" has to outlast two later frames.
        for (const auto& frame : frames) {
            for (const auto& [name, bytes] : frame) writer.Write(folder / name, bytes);
            writer.Finish();
        }
    }
    EXPECT_TRUE(Logged("items could not be written"));
    // The folder goes after the writer is destroyed, so "rocket" can only come from the journal.
    // "level" must still be 2, not the 1 that was saved together with "items".
    std::filesystem::remove_all(folder / "items");
    FileWriter().Recover(folder.path);
    EXPECT_EQ(ReadFile(folder / "items"), "rocket");
    EXPECT_EQ(ReadFile(folder / "level"), "2");
    EXPECT_EQ(ReadFile(folder / "coins"), "5");
}

}  // namespace
