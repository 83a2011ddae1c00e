#include "home/room/earn_stars_view.h"

#include "engine/scene/registered.h"
#include "home/pages/home_view.h"
#include "tutorial/guide_main_view.h"
#include "tutorial/ready_guide.h"
#include "ui/popups/ui_mgr.h"

namespace {
const Registered<EarnStarsView> EarnStarsViewClass("EarnStarsView");
}

void EarnStarsView::StartInit() {
    BaseView::StartInit();
    InitButton("Continue", [this] { OnContinueClick(); });
}

void EarnStarsView::OnStart() {
    BaseView::OnStart();
    if (IsGuide) _guideView = GuideMainView::Add(*this);
    if (_guideView) _guideView->SetGuideBtn(_continueBtn);
}

void EarnStarsView::OnContinueClick() {
    const bool wasGuided = bool(_guideView);
    RemoveGuideView();
    HomeView::Instance->SlideToLevel(*this);
    const Ref<BaseView> next = UIMgr::Instance->GetTopView();
    const Ref<ReadyGuide> guide = next ? next->node->Get<ReadyGuide>() : nullptr;
    if (wasGuided && guide) guide->JudgeGuideEnterLv2();
}

void EarnStarsView::RemoveGuideView() {
    if (_guideView) _guideView->EndGuide();
}
