// Popups around the game that hardly do more than lead somewhere: about us, the terms, ratings, leaving.
#include "engine/platform/application.h"
#include "engine/scene/registered.h"
#include "foundation/application_helper.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/ui_mgr.h"

namespace {

class ShellPopup : public BaseView {  // seldom seen, so none is kept
public:
    bool IsNeedConClude() const override { return false; }

protected:
    // `page` is captured as a pointer, so callers pass string literals or text that outlives the
    // popup.
    void LeadsTo(const char* button, const char* page) {
        InitButton(button, [page] { ApplicationHelper::ShowWebPage(page); });
    }
    void Opens(const char* button, const char* view, PopType type) {
        InitButton(button, [view, type] { UIMgr::Instance->PopView(view, type, PopupStyle::Bounce); });
    }
    // `first` runs before the popup is closed. CloseTopView then takes whichever view is on top,
    // so `first` mustn't open one itself. The default does nothing, which spares a null check; a
    // null pointer passed in would be called all the same.
    void Closes(
        const char* button, void (*first)() = [] {}) {
        InitButton(button, [first] {
            first();
            UIMgr::Instance->CloseTopView(true);
        });
    }
};

class AboutUsView final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        LeadsTo("TeamOfUse", "/TermsOfUse.html");
        LeadsTo("PrivacyPolicy", "/PrivacyPolicy.html");
        Opens("Personalized", "AdvertiseView", PopType::Normal);
        // The button is bound either way and merely hidden where there are no ad choices.
        node->Find("Personalized")->SetOn(AskNeighbours().hasAdChoices());
    }
};

// Only its button leads on.
class PromptView final : public ShellPopup {
public:
    // OnCloseClicked records consent, so a tap beside the popup or the back key mustn't count as
    // an answer.
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override {
        BaseView::StartInit();
        LeadsTo("TeamOfUse/Text", "/TermsOfUse.html");
        LeadsTo("PrivacyPolicy/Text", "/PrivacyPolicy.html");
        InitButton("Button", [this] { OnCloseClicked(); });
    }
    void OnCloseClicked() override {
        // The base call does the closing. What follows uses only the user module and no member of
        // this popup.
        ShellPopup::OnCloseClicked();
        UserModule& user = DataManager::Get<UserModule>();
        user.SetIsAcceptPrompt(true);
    }
    void HideEndCallBack() override {  // the task queue lifts this block when the home is back
        UIMgr::Instance->SetTouchEnable(false, 3);
    }
};

void FinishPraise() {
    DataManager::Get<UserModule>().SetFinishPraise();
}

// FinishPraise comes first so that the flag is set before the player leaves for the store.
void RateNow() {
    FinishPraise();
    ApplicationHelper::ShowStoreRate();
}

class PraiseView1 final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        Opens("PraiseBg1/LoveBtn", "Praise2", PopType::CloseAll);
        // A dislike settles the matter at once: the flag is set here, before the next popup takes
        // over. A like only opens another popup.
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
        // Later passes no action, so the finish flag stays as it was; the other button sets it
        // through RateNow.
        Closes("PraiseBg2/LaterBtn1");
        Closes("PraiseBg2/RateNowBtn", RateNow);
    }
};

class PraiseView3 final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        Closes("PraiseBg3/LaterBtn2");
        Closes("PraiseBg3/ContactNowBtn", ApplicationHelper::ShowContactEmail);
    }
};

// The three steps as panels of one view. A plain component, on a popup that has a close button.
class PraiseView final : public Component {
public:
    void OnStart() override {
        On("PraiseBg1/LoveBtn", [this] { ShowPanel(_praisebg2); });
        On("PraiseBg1/DislikeBtn", FinishPraise);
        // Added to the same button as FinishPraise, so one tap both sets the flag and turns to the
        // third panel.
        On("PraiseBg1/DislikeBtn", [this] { ShowPanel(_praisebg3); });
        On("PraiseBg2/RateNowBtn", RateNow);
        On("PraiseBg3/ContactNowBtn", ApplicationHelper::ShowContactEmail);
        for (const char* last :
             {"PraiseBg2/LaterBtn1", "PraiseBg2/RateNowBtn", "PraiseBg3/LaterBtn2", "PraiseBg3/ContactNowBtn"}) {
            On(last, [] { UIMgr::Instance->CloseTopView(true); });
        }
    }

private:
    // Neither lookup is checked, so `button` has to be the path of an existing node with a Button.
    void On(const char* button, std::function<void()> action) {
        node->Find(button)->Get<Button>()->onClick.Add({this, std::move(action)});
    }
    // Works only from the first panel, the one it hides. Both callers are buttons on it.
    void ShowPanel(Ref<Node> panel) {
        _praisebg1->SetOn(false);
        panel->SetOn(true);
    }

    Part<Node> _praisebg1{this, "PraiseBg1"}, _praisebg2{this, "PraiseBg2"}, _praisebg3{this, "PraiseBg3"};
};

class QuitGameView final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Quit", [] { ApplicationHelper::Quit(); });
    }
};

// These are component names. PopView takes the name of a popup instead, such as Praise2, which is
// loaded from PopView/Praise2.
const Registered<AboutUsView> AboutUsViewClass("AboutUsView");
const Registered<PromptView> PromptViewClass("PromptView");
const Registered<PraiseView> PraiseViewClass("PraiseView");
const Registered<PraiseView1> PraiseView1Class("PraiseView1");
const Registered<PraiseView2> PraiseView2Class("PraiseView2");
const Registered<PraiseView3> PraiseView3Class("PraiseView3");
const Registered<QuitGameView> QuitGameViewClass("QuitGameView");

}  // namespace
