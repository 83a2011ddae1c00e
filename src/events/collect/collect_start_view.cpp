// Popup that introduces a period of the collect event. Its Play button leads to the next level.
#include "assets/sound_base.h"
#include "engine/scene/registered.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_progress_item.h"
#include "home/pages/home_view.h"
#include "ui/main_task_controller.h"
#include "ui/popups/base_view.h"

namespace {

class CollectStartView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] {
            // The queue is emptied before the callback runs, so tasks queued until then are
            // dropped and cannot come between this popup and the level.
            MainTaskController::ClearTaskQueue();
            MainTaskCallBack();
            SoundBase::Play("alert_show");
            HomeView::Instance->SlideToLevel(*this);
        });
    }
    // What depends on the period is set here and not in StartInit, so it follows the event's
    // current type and total whenever this hook runs. The popup's own node must carry a
    // CollectProgressItem.
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        node->Get<CollectProgressItem>()->InitProgress();
        const bool isTomato = CollectEvent().IsTomato();
        _posterTomato->SetOn(isTomato);
        _tomatoEffect->SetOn(isTomato);
        _posterBottle->SetOn(!isTomato);
        _bottleEffect->SetOn(!isTomato);
    }
    void OnCloseClicked() override {
        // A frozen popup keeps its effects. Otherwise both go off before the closing starts, and
        // ReinvokeInOnEnable turns the matching one on again.
        if (IsFreeze()) return;
        _tomatoEffect->SetOn(false);
        _bottleEffect->SetOn(false);
        BaseView::OnCloseClicked();
    }

private:
    Part<Node> _posterTomato{this, "PosterImage/PosterTomato"}, _tomatoEffect{this, "PosterImage/TomatoEffect"};
    Part<Node> _posterBottle{this, "PosterImage/PosterBottle"}, _bottleEffect{this, "PosterImage/BottleEffect"};
};
const Registered<CollectStartView> CollectStartViewClass("CollectStartView");

}  // namespace
