#include "foundation/ab_test_data.h"

#include "core/random_helper.h"
#include "foundation/analytics.h"

bool ABTestData::TryGetABLevel() {
    if (TestLevel != ABTestLevel::Unknow) return false;
    TestLevel = RandomHelper::RandomBoolean(RewardRandom()) ? ABTestLevel::LevelA_Default : ABTestLevel::LevelB_New;
    ReportUser("qz_ab_test_level", int(TestLevel));
    return true;
}

bool ABTestData::TryGetTag() {
    if (TestTag != ABTestTag::Unknow) return false;
    TestTag =
        RandomHelper::RandomBoolean(RewardRandom()) ? ABTestTag::SliceLauncher_Close : ABTestTag::SliceLauncher_Open;
    ReportUser("qz_ab_test", int(TestTag));
    return true;
}
