// Purchase success popup. Closing it starts the queued reward animations.
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "shop/no_shown_controller.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

class RechargeSuccessView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        NoShownController::Instance().RunTasks();
    }

    // For buttons and clips of its template, in a lost level.
    void OnMoveFinish() { MainGame::ResumeWith(NoShownController::PlayOnBalls); }
    void OnMoveFinishNextPiggy() {
        OnMoveFinish();
        if (!std::exchange(NoShownController::Instance().IsHavePiggy, false)) return;
        UIMgr::Instance->PopView("PiggyReceive", PopType::CloseAll, PopupStyle::None);
    }
};
const Operation<RechargeSuccessView> RechargeSuccessViewOperations[] = {
    {"OnMoveFinish", &RechargeSuccessView::OnMoveFinish},
    {"OnMoveFinishNextPiggy", &RechargeSuccessView::OnMoveFinishNextPiggy}};
const Registered<RechargeSuccessView> RechargeSuccessViewClass("RechargeSuccessView");

}  // namespace
