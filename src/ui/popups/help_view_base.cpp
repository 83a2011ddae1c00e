/*
 * Opening plays the subclass's clip and freezes the popup until an event in the clip, bound by
 * name to HelpAnimatorEvent, makes it usable. The popups registered here differ only in their
 * clip.
 */
#include "ui/popups/help_view_base.h"

#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

const Operation<HelpViewBase> ClipEnd("HelpAnimatorEvent", &HelpViewBase::HelpAnimatorEvent);

template <const char* Clip>
class PlainHelpView final : public HelpViewBase {
    const char* HelpAniName() const override { return Clip; }
};
constexpr char Attire[] = "Ani_HelpAttire", EarnStars[] = "Ani_EarnStar", Gacha[] = "Ani_GachaHelpView",
               Medal[] = "Ani_HelpTreasure", Turn[] = "Ani_HelpTurnTable01";
const Registered<PlainHelpView<Attire>> HelpAttireView("HelpAttireView");
const Registered<PlainHelpView<EarnStars>> HelpEarnStars("HelpEarnStars");
const Registered<PlainHelpView<Gacha>> HelpGachaView("HelpGachaView");
const Registered<PlainHelpView<Medal>> HelpMedalView("HelpMedalView");
const Registered<PlainHelpView<Turn>> HelpTurnView("HelpTurnView");

}  // namespace

void HelpViewBase::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    if (const Ref<Clips> clips = node->Get<Clips>()) clips->Play(HelpAniName());
    // Nothing here unfreezes it but the clip's event, so a new help clip must carry
    // HelpAnimatorEvent.
    ChangeViewState(ViewState::Freeze);
}

void HelpViewBase::HelpAnimatorEvent() {
    // PopView stopped raycasts on opening and OnShowCompleted is empty here, so they are allowed
    // again at this point.
    AllowRaycast();
    ChangeViewState(ViewState::Normal);
}
