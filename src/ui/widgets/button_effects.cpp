/*
 * Answers a press by shrinking or lowering the node and a release by bringing it back. The classes
 * override the same two PressFeedback methods and differ in how they move the node and what they
 * guard against meanwhile. SimpleScale is registered under two names, with a different size for
 * each.
 */
#include "ui/widgets/button_effects.h"

#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr float DownScale = 0.9f;

// For pulsing buttons: the clip pauses while the button is pressed.
class ButtonAnimatorScale final : public PressFeedback {
    void Press() override {
        // The clip stops before the scale is set and resumes after it is back at 1, so a clip that
        // moves the scale can't overwrite the pressed size. Without a ClipPlayer only the scale
        // changes.
        if (const Ref<ClipPlayer> clips = node->Get<ClipPlayer>()) clips->SetEnabled(false);
        node->SetScale(DownScale);
    }
    void Release() override {
        node->SetScale(1);
        if (const Ref<ClipPlayer> clips = node->Get<ClipPlayer>()) clips->SetEnabled(true);
    }
};

template <int Percent>
class SimpleScale final : public PressFeedback {
    void Press() override { node->SetScale(Percent / 100.f); }
    void Release() override { node->SetScale(1); }
};

class ButtonSimpleDown final : public PressFeedback {
public:
    struct Fields {
        float PosY = 0;  // at rest
    } fields;

private:
    static constexpr float Depth = 33, Time = 0.1f;
    void Press() override {
        // With PosY 10 the button sinks to -23. A press counts only from the exact rest position,
        // and Release returns to PosY itself, so quick taps don't add up to a drift.
        if (node->Position().y == fields.PosY) MoveY(node, fields.PosY - Depth, Time);
    }
    void Release() override { MoveY(node, fields.PosY, Time); }
};

const Registered<ButtonHelper> ButtonHelperClass("ButtonHelper");
const Registered<ButtonAnimatorScale> ButtonAnimatorScaleClass("ButtonAnimatorScale");
const Registered<SimpleScale<90>> ButtonSimpleScaleClass("ButtonSimpleScale");
const Registered<SimpleScale<80>> ToggleSimpleScaleClass("ToggleSimpleScale");
const Registered<ButtonSimpleDown> ButtonSimpleDownClass("ButtonSimpleDown");
const Operation<ButtonHelper> OpenShop("OpenShopView", &ButtonHelper::OpenShopView);

}  // namespace

void ButtonHelper::Press() {
    node->SetScale(DownScale);
}

void ButtonHelper::Release() {
    // An older spring would pull at the same scale. The new one is kept because BlocksPress
    // depends on it.
    _spring.Kill();
    _spring = Scale(node, 1, 0.15).Ease(Ease::OutBack);
}

void ButtonHelper::PlayScale() {
    Press();
    Release();
}

void ButtonHelper::OnDisable() {
    PressFeedback::OnDisable();
    // Finished rather than killed, so that the node isn't left partly sprung back.
    _spring.Finish();
}

void ButtonHelper::OpenShopView() {
    UIMgr::Instance->PopShopView();
}
