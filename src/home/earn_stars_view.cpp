// There are too few stars for a task: on to the next level, where they are won.
#include "engine/scene/registered.h"
#include "home/home_view.h"
#include "ui/base_view.h"

namespace {

class EarnStarsView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] {
            Style = PopupStyle::MoveOutLeft;
            HomeView::Instance->OpenLevel(PopType::CloseAll, PopupStyle::MoveInRight);
        });
    }
};

const Registered<EarnStarsView> EarnStarsViewClass("EarnStarsView");

}  // namespace
