// Analytics events for the app's launch and each return to the foreground.
#include "core/singleton.h"
#include "core/vl_application.h"
#include "core/vl_language.h"
#include "foundation/analytics/analytics_service.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/sdk.h"
#include "inventory/prop_module.h"
#include "services/install.h"

namespace {

struct AppDelegate final : Singleton<AppDelegate, VLApplication> {
    void ApplicationDidLaunch() override {
        TAManager::SetService(MakeSdk<AnalyticsService>());
        TAManager::AppLaunch(Cache.IsFirstOpen, VLLanguageManager::CurrentGameLanguage(), User().Level,
                             Inventory().GetPropNum(PropID::Gold));
    }
    void ApplicationWillEnterForeground() override { TAManager::AppResume(); }
};

}  // namespace

void ReportAppLaunch() {
    AppDelegate::Instance().ApplicationDidLaunch();
}
