// Tooltips: EffectMgr::OpenTip and CloseTip.
#include "engine/scene/draw_order.h"
#include "rewards/effect_mgr.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Added to a tip's root. While open, the tip is drawn in front of everything and ignores its parents' clipping.
class OpenedTip final : public Component {
public:
    void Open(Ref<Button> opener) {
        Release();
        _isOpen = true;
        _opener = opener;
        if (_opener) _opener->interactable = false;
        _view = node->GetAbove<BaseView>();  // the closing touch must not close the popup too
        if (_view) _view->StopRaycast();
        const Ref<BlankClick> known = node->GetBelow<BlankClick>();
        _blank = known ? known : node->Add<BlankClick>();
        _blank->SetEnabled(true);
        _blank->SetAnyClick(true);
        _blank->OnBlackClicked = {this, [this] {
                                      Close();
                                      return true;
                                  }};
        if (UIMgr::Instance) UIMgr::Instance->OnOpening.AddOnce({this, &OpenedTip::OnPopupOpens});
        BringToFront(node);
        EffectMgr::PopViewEffect(node);
    }

    void Close() {
        if (!_isOpen || !_blank->IsEnabled()) return;
        _blank->SetEnabled(false);
        EffectMgr::CloseViewEffect(node, {this, [this] { node->SetOn(false); }});
    }

    // Also runs when its popup closes: a cached popup must not reopen with the tip open and the button disabled.
    void OnDisable() override {
        if (!_isOpen) return;
        Release();
        KillTweens(node);
        node->SetOn(false);
    }

private:
    void OnPopupOpens() {
        if (!_isOpen) return;
        PutBack(node);  // the popup covers it while it closes
        Close();
    }
    void Release() {
        if (!std::exchange(_isOpen, false)) return;
        PutBack(node);
        if (_opener) _opener->interactable = true;
        if (_view) _view->AllowRaycast();
    }

    Ref<Button> _opener;
    Ref<BaseView> _view;
    Ref<BlankClick> _blank;
    bool _isOpen = false;
};

}  // namespace

void EffectMgr::OpenTip(Ref<Node> tip, Ref<Button> opener) {
    tip->SetOn(true);
    const Ref<OpenedTip> known = tip->Get<OpenedTip>();
    (known ? known : tip->Add<OpenedTip>())->Open(opener);
}

void EffectMgr::CloseTip(Ref<Node> tip) {
    if (const Ref<OpenedTip> opened = tip->Get<OpenedTip>()) opened->Close();
}
