#include "foundation/analytics/ab_test_data.h"

#include "core/random_helper.h"
#include "foundation/analytics/ta_manager.h"

bool ABTestData::TryGetABLevel() {
    if (TestLevel != ABTestLevel::Unknow) return false;
    TestLevel = RandomHelper::RandomBoolean(RewardRandom()) ? ABTestLevel::LevelA_Default : ABTestLevel::LevelB_New;
    TAManager::ABTestLevelStart(TestLevel);
    return true;
}

bool ABTestData::TryGetTag() {
    if (TestTag != ABTestTag::Unknow) return false;
    TestTag =
        RandomHelper::RandomBoolean(RewardRandom()) ? ABTestTag::SliceLauncher_Close : ABTestTag::SliceLauncher_Open;
    TAManager::ABTestStart(TestTag);
    return true;
}
