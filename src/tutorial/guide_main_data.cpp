/*
 * Moves the saved MainGuideId through the home tutorial, from Play over Buid to End. The first
 * level's attempt advances it through AdvanceHomeGuide, Verify corrects it to fit the player's
 * level, and PrepareHomeGuide loads the views that the pending step may need.
 */
#include "tutorial/guide_main_data.h"

#include "assets/res_mgr.h"
#include "engine/base/log.h"
#include "foundation/cache.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "tutorial/guide_define.h"
#include "tutorial/install.h"
#include "ui/popups/ui_mgr.h"

namespace {

GuideID HomeStep() {
    return GuideID(User().MainGuideId);
}

}  // namespace

bool GuideMainData::HasGuide(GuideID step) {
    return GuideDefine::IsGuideOpen && HomeStep() == step;
}

void GuideMainData::NextGuide() {
    if (HomeStep() == GuideID::End) return;
    // Steps other than Play lead straight to End.
    User().SetGuideId(int(HomeStep() == GuideID::Play ? GuideID::Buid : GuideID::End));
    LogDebug("NextGuide : {}", User().MainGuideId);
}

void GuideMainData::StartGuide() {
    User().SetGuideId(int(GuideID::Buid));
}

void GuideMainData::Verify() {
    constexpr int FirstBuild = 1049;  // the first app build with a home tutorial
    const bool isOver = HomeStep() == GuideID::None || HomeStep() == GuideID::End;
    // At level 1 the saved step stands as it is.
    if (User().Level == 1) return;
    if (Setting().AdsAppCode < FirstBuild) {
        User().SetGuideId(int(GuideID::End));
    } else if (!isOver && User().Level == 2) {
        // At level 2 a pending Play becomes Buid, and a pending Buid becomes End. From level 3 on,
        // both go to End.
        NextGuide();
    } else if (!isOver) {
        User().SetGuideId(int(GuideID::End));
    }
}

void PrepareHomeGuide() {
    if (!Cache.IsMainScene()) return;
    ResMgr::Instance->PrefabGroup.TryPrepare("View/GuideMainView.prefab");
    if (GuideMainData::HasGuide(GuideID::Buid)) UIMgr::Instance->TryPrepareView("BuildView");
}

void VerifyHomeGuide() {
    GuideMainData::Verify();
}

void AdvanceHomeGuide(GameDataMgr& attempt) {
    if (attempt.Level == 1 && HomeStep() == GuideID::Play) GuideMainData::NextGuide();
}
