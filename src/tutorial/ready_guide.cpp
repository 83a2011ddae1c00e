/*
 * Chooses at most one step when the popup opens: the boosters at the level that unlocks them, or
 * else the play button while that guide is wanted. Both use _guideView, so ShowBoosters ends an
 * earlier overlay before it adds its own, and closing the popup ends whichever is up.
 */
#include "tutorial/ready_guide.h"

#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/prop_id.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "tutorial/guide_define.h"
#include "tutorial/guide_main_view.h"
#include "ui/input_block.h"

namespace {
const Registered<ReadyGuide> ReadyGuideClass("ReadyGuide");
}

void ReadyGuide::JudgeGuide() {
    if (!Cache.IsMainScene() || !GuideDefine::IsGuideOpen) return;
    const auto& user = User();
    if (user.Level == GlobalConf::GetPropUnlockLv(PropID::FiveMovesBooster) && !user.IsFinishSkillGuide) {
        Run(ShowBoosters());
    } else if (GuideMainData::HasGuide(GuideID::Play)) {
        JudgeGuideEnterLv2();
    }
}

void ReadyGuide::JudgeGuideEnterLv2() {
    if (!_guideView) _guideView = GuideMainView::Add(*this);
    if (_guideView) _guideView->SetGuideBtn(_playBtn);
}

Routine ReadyGuide::ShowBoosters() {
    // Held until the routine ends, so that no early touch counts as the one that ends the overlay.
    const InputBlock block = Block(Input::Touches);
    co_await Seconds(0.2);
    User().SetIsFinishSkillGuide(true);
    RemoveGuideView();
    _guideView = GuideMainView::Add(*this);
    if (!_guideView) co_return;
    _guideView->SetTouchEndGuide();
    _guideView->SetGuideExplainTxt("^guide_base_100030");
    for (Node* slot : {&*_booster0, &*_booster1, &*_booster2}) _guideView->SetGuideBtnWithOutFinger(slot);
}

void ReadyGuide::RemoveGuideView() {
    if (_guideView) _guideView->EndGuide();
}
