// The player's A/B test groups, assigned once at random. Saved in UserModule.
#pragma once

enum class ABTestLevel { Unknow = -1, None, LevelA_Default, LevelB_New };
// Only the last two are assigned; the others belong to earlier tests and may occur in saves.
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

    // Assign a group if it is Unknow. They return true if they did; the caller must then save UserModule.
    bool TryGetABLevel();
    bool TryGetTag();
    void SetABTestLevel(ABTestLevel level) { TestLevel = level; }
    void SetABTestTag(ABTestTag tag) { TestTag = tag; }
};
