// Base class of the airship and balloon race screens. On opening, it animates the changes since it was last shown:
// racers advance, finish or fall.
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
void ShowRacePicture(Ref<Node> node, const char* name);  // `name` is a picture name from RaceConfig

// Refresh or hide the rank on the home's race button.
void SplashRaceIconRanking();
void HideRaceIconRanking();

// What differs between the two screens' templates.
struct RaceLook {
    const char *racer, *figure, *levels;  // node paths: racer name prefix, animated child, level counter
    const char *move, *idle, *prize;      // clips
    const char *title, *help;             // text key, popup name
    bool isUpwards;
};

// Cached until the next round is joined. Track indexes start at 0, which is the player's.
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
    void ShowAllRanking();  // pops in the medals for the ranks last shown

protected:
    struct Racer {
        Ref<Node> node, avatar, prize;
        Ref<Clips> clips;
        Ref<Text> levels;
    };
    virtual void ShowWhichBalloon(const Racer&) {}
    virtual void BalloonBreak(const Racer&) {}       // before it falls
    virtual void ResumeBalloon(const Racer&) {}      // after the fall
    virtual void OnArrived(const Racer&) {}          // beyond the finish line
    virtual Ref<Node> Medal(int ranking) const = 0;  // null for a rank without a medal
    virtual void ShowBreakMedal(int ranking) = 0;
    virtual void ShowPrizePictures(Ref<Node> box, const RacePlayer& player) const = 0;

private:
    float PositionOf(int levels) const;  // coordinate along the track
    float OffScreen() const;             // distance from the centre at which a racer is out of sight
    float PastFinish() const;            // where a finished racer stops
    Tween MoveTo(const Racer& racer, float position);
    static Tween CountLevels(const Racer& racer, int from, int to, double seconds);
    void InitRacer(size_t track);
    void PlaceRacer(size_t track);
    void HideAllRanking();
    void JudgeShowRanking();  // places a medal for each racer about to finish
    void ShowRacers(bool areShown);
    void ShowRanking(size_t track, int ranking, bool pops);
    void InitRankingAndBox(const Racer& racer, const RacePlayer& player);
    void OnClickHelpBtn();
    void OpenGiftView();
    // Moves all racers to their current progress, blocking input meanwhile.
    Routine DelayAirShipMove();
    Routine MoveRacer(size_t track);  // marks the progress as shown before animating it
    Routine Fall(size_t track);       // drops off the screen, then climbs to the current progress

    Part<Node> _startPos{this, "StartPos"}, _endPos{this, "EndPos"}, _titleBg{this, "TitleBg"};
    Part<Node> _curtains{this, "Track/Curtains"};  // at the sides of wide screens
    Part<Text> _title{this, "TitleBg/TitleTxt"};
    const RaceLook& _look;
    std::array<Racer, RaceConfig::MaxPlayers> _racers;
    float _start = 0, _length = 0;
    int _goal = 1;
    bool _isActivated = false;  // stays set while the help popup covers it
};
