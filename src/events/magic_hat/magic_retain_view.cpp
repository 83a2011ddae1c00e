// Popup that asks whether to quit the magic hat round or stay.
#include "assets/sound_base.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_view.h"
#include "events/magic_hat/magic_popups.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Blocks touches while its opening clip plays, and lets the hat screen show its figures again when
// it fades out, unless Quit was pressed. ReinvokeInOnEnable decides from MagicState whether the
// treats are lost; the grey treats, the cross and its sound all follow from that.
class MagicRetainView final : public BaseView {
public:
    void SetMagicHatView(Ref<MagicHatView> view) { _magicHatView = view; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Stay", [this] { OnCloseClicked(); });
        InitButton("Quit", [this] {
            // Cleared before the close, because HideInFade would otherwise bring the figures back.
            _magicHatView = nullptr;  // its hats stay hidden
            CloseMagicHatWithReward(false);
        });
    }

    // Quitting pays the treats out during a round, and loses them to the joker.
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const bool isLost = MagicHats().MagicState == MagicHatState::InJoker;
        _text->SetKey(isLost ? "^hat_leave_lost" : "^hat_leave_text");
        for (const Ref<Image>& treat : _grayCoin->GetAllBelow<Image>()) treat->fields.grey = isLost;
        // LoseSound reads this flag later, so the sound plays only if the cross is shown.
        _loseCoin->Get<Image>()->SetEnabled(isLost);
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        // Held until AniSetTouchToTrue is called, or until OnDisable if the popup goes away first.
        _block = Block(Input::Touches);
        _clips->Play("Ani_Magicretain");
    }
    void AniSetTouchToTrue() { _block.Release(); }
    void LoseSound() {  // the cross is stamped on
        if (_loseCoin->Get<Image>()->IsEnabled()) SoundBase::Play("build_gift_down");
    }
    void OnDisable() override { _block.Release(); }

    void HideInFade() override {
        BaseView::HideInFade();
        // Null after Quit, and also if SetMagicHatView was never called.
        if (_magicHatView && _magicHatView->node->IsActive()) _magicHatView->ShowFigures();
    }
    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        // Turned off here and not in HideInFade, so the pictures stay visible during the fade.
        for (const Ref<Node> picture : {_grayCoin.Get(), _loseCoin.Get()}) picture->SetOn(false);
    }

private:
    Part<Clips> _clips{this, ""};
    Part<Text> _text{this, "Text"};
    Part<Node> _grayCoin{this, "PosterImage/Image (1)_1"}, _loseCoin{this, "PosterImage/Image (2)"};
    Ref<MagicHatView> _magicHatView;
    InputBlock _block;
};
const Registered<MagicRetainView> MagicRetainViewClass("MagicRetainView");
const Operation<MagicRetainView> MagicRetainViewOperations[] = {
    {"AniSetTouchToTrue", &MagicRetainView::AniSetTouchToTrue}, {"LoseSound", &MagicRetainView::LoseSound}};

}  // namespace

bool PopMagicRetain(PopType type, Ref<MagicHatView> screen) {
    const auto popup = UIMgr::Instance->Open<MagicRetainView>("Magicretain", type);
    // The screen is handed over only after Open returns, so code that runs while the popup opens
    // can't rely on it.
    if (popup) popup->SetMagicHatView(screen);
    return bool(popup);
}
