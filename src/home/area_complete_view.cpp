// The celebration of a finished room: curtains, a dancing dog, fireworks.
#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "foundation/config_mgr.h"
#include "ui/base_view.h"

namespace {

class AreaCompleteView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsShowBlackMark() const override { return false; }  // the room is what it is about
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }

    void OnStart() override {
        BaseView::OnStart();
        const std::string title = "AreaComplete" + ConfigMgr::GetISO();
        _title = Assets::Make("AreaComplete/" + title, _dog->node);
        SoundBase::Play("build_finish");
        MusicBase::StopMusic();
        Run(Dance(title));
        Run(ShowFireWork());
    }
    void OnDestroy() override { MusicBase::PlayMainMusic(); }

private:
    Routine Dance(std::string title) {
        PlayCurtains("Start");
        co_await Seconds(0.35);
        _dog->node->SetOn(true);
        if (_title) _title->Get<Animator>()->Play(title);
        co_await DogPlays("Start");
        PlayCurtains("Loop");
        co_await DogPlays("Loop");
        PlayCurtains("End");
        if (_title) Fade(_title, 0, 0.1).Delay(0.433);
        co_await DogPlays("End");
        MainTaskCallBack();
        OnCloseClicked();
    }

    Routine ShowFireWork() {
        const struct {
            double wait;
            const char* name;
        } steps[] = {{0.55, "FireWork1"}, {0.15, "FireWork2"}, {0.05, "Love"}, {0.1, "FireWork3"}, {0.15, "FireWork4"}};
        for (const auto& step : steps) {
            co_await Seconds(step.wait);
            node->Find(step.name)->SetOn(true);
        }
    }

    Routine DogPlays(std::string clip) {
        _dog->Play(clip, {.loop = false});
        co_await Until([this] { return !_dog->IsPlaying(); });
    }

    void PlayCurtains(const char* clip) {
        _curtainLeft->Play(clip);
        _curtainRight->Play(clip);
    }

    Part<Clips> _dog{this, "Dog"}, _curtainLeft{this, "CurtainLeft"}, _curtainRight{this, "CurtainRight"};
    Ref<Node> _title;
};

const Registered<AreaCompleteView> AreaCompleteViewClass("AreaCompleteView");

}  // namespace
