#include "foundation/analytics/ab_test_controller.h"

#include "core/event_bus.h"
#include "engine/base/log.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/user_module.h"

void ABTestController::Init() {
    EnumEventParams::Register(EventDefine::AppVersionChange, {this, &ABTestController::OnAppVersionChange});
}

void ABTestController::OnAppVersionChange(const std::any& change) {
    if (!std::any_cast<const VersionParams>(&change)) return LogError("OnAppVersionChange params error!!");
    auto& user = User();
    if (user.ABTestData.TestLevel != ABTestLevel::None) return;
    user.ABTestData.SetABTestLevel(ABTestLevel::Unknow);
    user.Save();
}
