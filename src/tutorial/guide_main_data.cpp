#include "tutorial/guide_main_data.h"

#include "engine/base/log.h"
#include "foundation/data_manager.h"
#include "foundation/setting_data.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"
#include "tutorial/guide_define.h"
#include "tutorial/install.h"

namespace {

UserModule& User() {
    return DataManager::Get<UserModule>();
}
GuideID Step() {
    return GuideID(User().MainGuideId);
}

}  // namespace

bool GuideMainData::HasGuide(GuideID step) {
    return GuideDefine::IsGuideOpen && Step() == step;
}

void GuideMainData::NextGuide() {
    if (Step() == GuideID::End) return;
    User().SetGuideId(int(Step() == GuideID::Play ? GuideID::Buid : GuideID::End));
    LogDebug("NextGuide : {}", User().MainGuideId);
}

void GuideMainData::Verify() {
    constexpr int FirstBuild = 1049;  // with a guide at home
    const bool isOver = Step() == GuideID::None || Step() == GuideID::End;
    if (User().Level == 1) return;
    if (DataManager::Get<SettingData>().AdsAppCode < FirstBuild) {
        User().SetGuideId(int(GuideID::End));
    } else if (!isOver) {
        User().Level == 2 ? NextGuide() : User().SetGuideId(int(GuideID::End));
    }
}

void VerifyHomeGuide() {
    GuideMainData::Verify();
}

void AdvanceHomeGuide(GameDataMgr& run) {
    if (run.Level == 1 && Step() == GuideID::Play) GuideMainData::NextGuide();
}
