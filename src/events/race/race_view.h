// The screen of a race. It shows what has changed since the player saw it last: who went on, arrived or fell back.
#pragma once
#include <array>

#include "engine/clips/clip_player.h"
#include "engine/text/text.h"
#include "events/race/race_conf.h"
#include "events/race/race_module.h"
#include "ui/popups/base_view.h"

class Countdown;

const char* RaceViewName(RaceChallengeType type);  // for UIMgr
void StartRaceClock(Countdown& clock);
void ShowRacePicture(Ref<Node> node, const char* name);  // one of RaceConfig's

// The place on the home's race button.
void SplashRaceIconRanking();
void HideRaceIconRanking();

struct RaceLook {
    const char *racer, *figure, *levels;  // nodes: "SpaceShip" 1 to 5, what its clips move, its level count
    const char *move, *idle, *prize;      // clips
    const char *title, *help;             // text, popup
    bool isUpwards;
};

// Cached until the next round is joined. Tracks count from 0, the player's.
class RaceView : public BaseView {
public:
    explicit RaceView(const RaceLook& look) : _look(look) {}
    static void DropCached(RaceChallengeType type);

    bool IsAllowBlankClick() const override { return false; }
    void StartInit() override;
    void ReinvokeInOnEnable() override;
    void OnDisable() override { _isActivated = false; }
    void OnCloseClicked() override;
    void ShowPopupStyle(bool isHide) override;
    void HideInFade() override;
    void ShowAllRanking();  // pops the medals at the places last shown

protected:
    struct Racer {
        Ref<Node> node, face, prize;
        Ref<Clips> clips;
        Ref<Text> levels;
    };
    virtual void Prepare(const Racer&) {}
    virtual void BalloonBreak(const Racer&) {}       // before it falls
    virtual void ResumeBalloon(const Racer&) {}      // when it is down
    virtual void OnArrived(const Racer&) {}          // beyond the finish line
    virtual Ref<Node> Medal(int ranking) const = 0;  // null for a place without one
    virtual void ShowBreakMedal(int ranking) = 0;
    virtual void ShowPrizePictures(Ref<Node> box, const RacePlayer& player) const = 0;

private:
    float PlaceOf(int levels) const;  // on the track
    Tween MoveTo(const Racer& racer, float place);
    static Tween CountLevels(const Racer& racer, int from, int to, double seconds);
    void InitRacer(size_t track);
    void PlaceRacer(size_t track);
    void HideAllRanking();
    void ShowRacers(bool areShown);
    void ShowRanking(size_t track, int ranking, bool pops);
    void InitRankingAndBox(const Racer& racer, const RacePlayer& player);
    void OnClickHelpBtn();
    void OpenGiftView();
    Routine DelayAirShipMove();
    Routine MoveRacer(size_t track);
    Routine Fall(size_t track);

    const RaceLook& _look;
    std::array<Racer, RaceConfig::MaxPlayers> _racers;
    float _start = 0, _length = 0;
    int _goal = 1;
    bool _isActivated = false;  // stays set while the help lies over it
};
