// The screen of a race. It shows what has changed since the player saw it last: who went on, arrived or fell back.
#pragma once
#include <array>

#include "engine/clips/clip_player.h"
#include "engine/text/text.h"
#include "events/race/race_module.h"
#include "ui/base_view.h"

const char* RaceViewName(RaceChallengeType type);          // for UIMgr
void ShowRacer(Ref<Node> face, const RacePlayer& player);  // of ui/RacerFace

struct RaceLook {
    const char *racer, *figure, *levels;  // nodes: "SpaceShip" 1 to 5, what its clips move, how many levels it has won
    const char *move, *idle, *prize;      // clips
    const char *title, *help;             // text, popup
    bool isUpwards;
};

class RaceView : public BaseView {
public:
    explicit RaceView(const RaceLook& look) : _look(look) {}
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    void StartInit() override;
    void OnCloseClicked() override;
    void ShowPopupStyle(bool isHide) override;

protected:
    struct Racer {
        Ref<Node> node, face, prize;
        Ref<Clips> clips;
        Ref<Text> levels;
    };
    virtual void Prepare(const Racer&) {}
    virtual void Burst(const Racer&, bool) {}  // before it falls; back again when it is down
    virtual const char* PrizePicture(const RacePlayer& player) const = 0;

private:
    float PlaceOf(float levels) const;  // on the track
    void SetPlace(const Racer& racer, float place);
    Tween MoveTo(const Racer& racer, float place);
    void ShowMedal(const Racer& racer, int ranking, bool pops);
    Routine BreakMedal(int ranking);
    void ShowPrize(const Racer& racer, const RacePlayer& player);
    Routine ShowProgress();
    Routine GoOn(size_t track);

    const RaceLook& _look;
    std::array<Racer, RaceRound::MaxPlayers> _racers;
    float _start = 0, _length = 0;
    int _goal = 1;
};
