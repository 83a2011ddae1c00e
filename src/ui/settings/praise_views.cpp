// Rating popups: PraiseView1 asks whether the player likes the game, PraiseView2 leads to the store, PraiseView3 to
// the support mail.
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "ui/settings/shell_popup.h"

namespace {

// Both ways of settling the matter end here, the dislike buttons directly and the rate buttons
// through RateNow. The Later buttons don't call it.
void FinishPraise() {
    User().SetFinishPraise();
}

// The flag is stored before the store opens, so it doesn't depend on the player coming back from
// there.
void RateNow() {
    FinishPraise();
    ApplicationHelper::ShowStoreRate();
}

// Both answers replace this popup, but only a dislike sets the finish flag here. After a like the
// flag waits for RateNow.
class PraiseView1 final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        BindPopup("PraiseBg1/LoveBtn", "Praise2", PopType::CloseAll);
        InitButton("PraiseBg1/DislikeBtn", [] {
            FinishPraise();
            UIMgr::Instance->PopView("Praise3", PopType::CloseAll, PopupStyle::Bounce);
        });
    }
};

class PraiseView2 final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        BindClose("PraiseBg2/LaterBtn1");
        BindClose("PraiseBg2/RateNowBtn", RateNow);
    }
};

class PraiseView3 final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        BindClose("PraiseBg3/LaterBtn2");
        BindClose("PraiseBg3/ContactNowBtn", ApplicationHelper::ShowContactEmail);
    }
};

// The three steps as panels of one view. A plain component, on a popup that has a close button.
class PraiseView final : public Component {
public:
    void OnStart() override {
        On("PraiseBg1/LoveBtn", [this] { ShowPanel(_praisebg2); });
        On("PraiseBg1/DislikeBtn", FinishPraise);
        // A second listener on the same button: the one above stores the flag, this one switches
        // the panel.
        On("PraiseBg1/DislikeBtn", [this] { ShowPanel(_praisebg3); });
        On("PraiseBg2/RateNowBtn", RateNow);
        On("PraiseBg3/ContactNowBtn", ApplicationHelper::ShowContactEmail);
        // All four buttons end the dialog. Two of them already have an action from above, and
        // closing is added to it as a further listener.
        for (const char* last :
             {"PraiseBg2/LaterBtn1", "PraiseBg2/RateNowBtn", "PraiseBg3/LaterBtn2", "PraiseBg3/ContactNowBtn"}) {
            On(last, [] { UIMgr::Instance->CloseTopView(true); });
        }
    }

private:
    void On(const char* button, std::function<void()> action) {
        node->Find(button)->Get<Button>()->onClick.Add({this, std::move(action)});
    }
    // Hiding the first panel is enough, since both callers start from it and no button leads from
    // the second to the third.
    void ShowPanel(Ref<Node> panel) {
        _praisebg1->SetOn(false);
        panel->SetOn(true);
    }

    Part<Node> _praisebg1{this, "PraiseBg1"}, _praisebg2{this, "PraiseBg2"}, _praisebg3{this, "PraiseBg3"};
};

const Registered<PraiseView> PraiseViewClass("PraiseView");
const Registered<PraiseView1> PraiseView1Class("PraiseView1");
const Registered<PraiseView2> PraiseView2Class("PraiseView2");
const Registered<PraiseView3> PraiseView3Class("PraiseView3");

}  // namespace
