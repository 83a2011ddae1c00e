#include "engine/platform/settings.h"

#include <gtest/gtest.h>

#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

TEST(Settings, PersistOnceFlushed) {
    const TempFolder folder;
    Settings settings;
    settings.Open(folder / "settings.json");
    settings.Set("count", 3);
    settings.Set("name", "tea");
    settings.Set("offset", 0.5);
    settings.Set("gone", 1);
    settings.Delete("gone");
    EXPECT_TRUE(settings.Flush());
    settings.Set("count", 4);

    Settings next;
    next.Open(folder / "settings.json");
    EXPECT_EQ(next.Int("count"), 3);
    EXPECT_EQ(next.Text("name"), "tea");
    EXPECT_EQ(next.Float("offset"), 0.5f);
    EXPECT_EQ(next.Int("name", 7), 7);
    EXPECT_EQ(next.Text("count", "none"), "none");
    EXPECT_FALSE(next.Has("gone"));
}

TEST(Settings, AreEmptyWhenTheirFileIsDamaged) {
    const TempFolder folder;
    for (const char* text : {"", "{\"count\": 3", "[1]"}) {
        WriteFile(folder / "settings.json", text);
        Settings settings;
        settings.Open(folder / "settings.json");
        EXPECT_EQ(settings.Int("count", 1), 1);
        EXPECT_TRUE(Logged("are damaged and start anew")) << text;
        settings.Set("count", 2);
        EXPECT_TRUE(settings.Flush());
    }
}

}  // namespace
