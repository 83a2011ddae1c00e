// Leave the hats? The poster shows what is at stake.
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/leave_magic_hats.h"
#include "ui/ui_mgr.h"

namespace {

class MagicRetainView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Stay", [this] { OnCloseClicked(); });
        InitButton("Quit", [] { LeaveMagicHats(false); });
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        UIMgr::Instance->SetTouchEnable(false, 1);
        node->Get<Clips>()->Play("Ani_Magicretain");
    }
    void AniSetTouchToTrue() { UIMgr::Instance->SetTouchEnable(true, 30); }
    void LoseSound() { SoundBase::Play("build_gift_down"); }

    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        for (const char* picture : {"PosterImage/Image (1)_1", "PosterImage/Image (2)"})
            node->Find(picture)->SetOn(false);
    }
};

const Registered<MagicRetainView> MagicRetainViewClass("MagicRetainView");
const Operation<MagicRetainView> Events[] = {{"AniSetTouchToTrue", &MagicRetainView::AniSetTouchToTrue},
                                             {"LoseSound", &MagicRetainView::LoseSound}};

}  // namespace
