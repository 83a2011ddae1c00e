// The celebration of a finished room: curtains, a dancing dog, fireworks.
#include "assets/music_base.h"
#include "assets/res_mgr.h"
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "foundation/tables/config_mgr.h"
#include "home/room/build_show.h"
#include "ui/popups/base_view.h"

namespace {

// OnStart runs two routines side by side. Dance plays the Start, Loop and End clips in turn and
// closes the view at the end, while ShowFireWork only switches nodes on by the clock. The view
// never waits for a click.
class AreaCompleteView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }

    void OnStart() override {
        BaseView::OnStart();
        // The key is stored so that OnDestroy releases the same title that was requested here. The
        // title can be null, so each later use checks it.
        _title = ResMgr::Instance->InstantiateGroup.GetOrWait(_titleKey = BuildShow::TitleKey());
        if (_title) _title->SetParent(_dog->node, Keep::Local);
        // Stays frozen until OnAnimationFinish sets Normal, just before it closes the view.
        ChangeViewState(ViewState::Freeze);
        SoundBase::Play("build_finish");
        MusicBase::StopMusic();
        Run(Dance());
        Run(ShowFireWork());
    }
    void OnDestroy() override {
        // ResMgr may already be gone when the view is destroyed.
        if (ResMgr::Instance) ResMgr::Instance->InstantiateGroup.ReleaseOne(_titleKey);
        MusicBase::PlayMainMusic();
    }

private:
    Routine Dance() {
        CurtainAnimation("Start");
        co_await Seconds(0.35);
        DogStartAnimation();
        co_await DogAnimation("Start");
        CurtainAnimation("Loop");
        co_await DogAnimation("Loop");
        CurtainAnimation("End");
        FadeAnimation();
        // Not awaited, so that the fade-out overlaps the tail of the End clip.
        Run(Clear());
        co_await DogAnimation("End");
        OnAnimationFinish();
    }

    void DogStartAnimation() {
        _dog->node->SetOn(true);
        if (!_title) return;
        _title->SetOn(true);
        _title->Get<Animator>()->Play("AreaComplete" + ConfigMgr::GetISO());
    }

    void FadeAnimation() {
        // The title is gone 0.533 s after End begins: 0.433 s of delay and 0.1 s of fading.
        if (_title) Fade(_title, 0, 0.1).Delay(0.433);
    }

    // The finished room stands in full light before its replay begins.
    Routine Clear() {
        constexpr double Time = 0.35;
        // Makes the fade end together with the End clip: for a clip of 1.2 s it starts after 0.85
        // s.
        co_await Seconds(_dog->Find("End")->length - Time);
        Fade(node, 0, Time);
        HideMaskFade(Time);
    }

    void OnAnimationFinish() {  // BuildShow continues with the replay
        ChangeViewState(ViewState::Normal);
        OnCloseClicked();
    }

    Routine ShowFireWork() {
        const struct {
            double wait;
            const char* name;
        } steps[] = {{0.55, "FireWork1"}, {0.15, "FireWork2"}, {0.05, "Love"}, {0.1, "FireWork3"}, {0.15, "FireWork4"}};
        // Each wait counts from the step before, so the nodes come on at 0.55, 0.7, 0.75, 0.85 and
        // 1 s.
        for (const auto& step : steps) {
            co_await Seconds(step.wait);
            node->Find(step.name)->SetOn(true);
        }
    }

    Routine DogAnimation(std::string clip) {
        _dog->Play(clip, {.loop = false});
        // Ends only because the clip is played without looping.
        co_await Until([this] { return !_dog->IsPlaying(); });
    }

    void CurtainAnimation(const char* clip) {
        _curtainLeft->Play(clip);
        _curtainRight->Play(clip);
    }

    Part<Clips> _dog{this, "Dog"}, _curtainLeft{this, "CurtainLeft"}, _curtainRight{this, "CurtainRight"};
    Ref<Node> _title;
    std::string _titleKey;
};

const Registered<AreaCompleteView> AreaCompleteViewClass("AreaCompleteView");

}  // namespace
