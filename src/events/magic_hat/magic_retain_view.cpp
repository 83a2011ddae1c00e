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
        _block = BlockTouches();
        node->Get<Clips>()->Play("Ani_Magicretain");
    }
    void AniSetTouchToTrue() { _block.Release(); }
    void OnDisable() override { _block.Release(); }
    void LoseSound() { SoundBase::Play("build_gift_down"); }

    void HideEndCallBack() override {
        BaseView::HideEndCallBack();
        for (const char* picture : {"PosterImage/Image (1)_1", "PosterImage/Image (2)"})
            node->Find(picture)->SetOn(false);
    }

private:
    TouchBlock _block;  // until the clip has shown what is at stake
};

const Registered<MagicRetainView> MagicRetainViewClass("MagicRetainView");
const Operation<MagicRetainView> Events[] = {{"AniSetTouchToTrue", &MagicRetainView::AniSetTouchToTrue},
                                             {"LoseSound", &MagicRetainView::LoseSound}};

}  // namespace
