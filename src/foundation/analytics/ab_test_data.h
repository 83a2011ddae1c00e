// The test groups of a player, drawn once. Saved within the player's record.
#pragma once

enum class ABTestLevel { Unknow = -1, None, LevelA_Default, LevelB_New };
// Only the last two are drawn; the others name earlier tests and may be in saved records.
enum class ABTestTag {
    Unknow = -1,
    None,
    AutoPopLevelView_Open,
    AutoPopLevelView_Close,
    GameSlowSpeed,
    GameFastSpeed,
    Race_Open,
    Race_Close,
    MagicBox_Open,
    MagicBox_Close,
    SliceLauncher_Close,
    SliceLauncher_Open
};

struct ABTestData {
    ABTestLevel TestLevel = ABTestLevel::Unknow;  // which set of level files
    ABTestTag TestTag = ABTestTag::Unknow;

    // Draw the group when there is none yet. True when they did: the caller saves the player.
    bool TryGetABLevel();
    bool TryGetTag();
    void SetABTestLevel(ABTestLevel level) { TestLevel = level; }
    void SetABTestTag(ABTestTag tag) { TestTag = tag; }
};
