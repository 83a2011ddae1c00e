// The test groups of a player, drawn once. Saved within the player's record.
#pragma once

enum class ABTestLevel { Unknow = -1, None, LevelA_Default, LevelB_New };
enum class ABTestTag { Unknow = -1, None, SliceLauncher_Close = 9, SliceLauncher_Open = 10 };  // 1 to 8: earlier tests

struct ABTestData {
    ABTestLevel TestLevel = ABTestLevel::Unknow;  // which set of level files
    ABTestTag TestTag = ABTestTag::Unknow;

    // Draw the group when there is none yet. True when they did: the caller saves the player.
    bool TryGetABLevel();
    bool TryGetTag();
};
