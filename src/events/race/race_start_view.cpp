// Popup that announces a new race, its next round or its end.
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "events/race/race_view.h"
#include "home/pages/home_icon.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

// The texts are chosen from the race's state when the popup opens. The play and close buttons both
// go through Proceed, so closing the popup also joins the next round or ends an expired race.
class RaceStartView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        const bool isAirShip = Race().IsAirShip();
        (isAirShip ? _airShipBg : _balloonBg)->SetOn(true);
        _title->SetKey(isAirShip ? "^breakout_title_space" : "^breakout_title_balloon");
        StartRaceClock(*_clock);
        const RaceRound& round = Race().RaceRound;
        // The order of these checks matters. An expired race gets its closing text whatever became
        // of the round, and the case of no joined round must come before the claim check, as the
        // placeholder has no claimed prize and would read as a loss.
        if (Race().IsFinished()) {
            _text->SetKey(isAirShip ? "^breakout_finsih_space" : "^breakout_finsih_balloon");
            _playText->SetKey("^ok");
        } else if (Race().IsFirstPopStartView()) {
            _text->SetKey("^breakout_open");
        } else if (round.IsClaimedRewards) {
            _text->SetKey(isAirShip ? "^breakout_finish_win_space" : "^breakout_finish_win_balloon");
        } else {
            _text->SetKey(isAirShip ? "^breakout_finish_lose_space" : "^breakout_finish_lose_balloon");
        }
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }

    void OnCloseClicked() override {
        if (IsFreeze()) return;
        // Proceed runs first because it may end the race, which leaves no race type to prepare a
        // view for.
        if (Proceed()) UIMgr::Instance->TryPrepareView(RaceViewName(Race().OpenType));
        BaseView::OnCloseClicked();
    }

private:
    void OnOpenBtnClick() {
        MainTaskController::ClearTaskQueue();
        // Calls the base class directly, as this class's own OnCloseClicked would run Proceed a
        // second time.
        if (!Proceed()) return BaseView::OnCloseClicked();
        LogHelp::LogDebug(LogLabel::System, "RaceChallengeType():{}", Race().IsAirShip() ? "AirShip" : "Balloon");
        SoundBase::Play("race_start");
        UIMgr::Instance->PopView(RaceViewName(Race().OpenType), PopType::CloseAll, PopupStyle::Bounce);
    }

    // Joins the next round, or ends an expired race. Returns whether the race is still open.
    static bool Proceed() {
        // The icon is judged after the race has been closed, so that it sees the new state.
        if (Race().IsFinished()) {
            Race().FinishThisRace();
            JudgeIcon("RaceButton");
        } else {
            LogHelp::LogDebug(LogLabel::System, "DeleteView {}!!!", Race().IsAirShip() ? "AirShip" : "Balloon");
            // The cached view belongs to the previous round, so it is dropped before JoinNextRace
            // replaces the data. The event goes out last, when listeners can already read the new
            // round.
            RaceView::DropCached(Race().OpenType);
            Race().JoinNextRace();
            EnumEvent::Dispatch(EventDefine::RaceStartNewRound);
        }
        return Race().IsOpen();
    }

    Part<Text> _title{this, "Image/TitleText"}, _text{this, "txt04"}, _playText{this, "PlayBtn/txtbtn01"};
    Part<Node> _airShipBg{this, "AirShipBg"}, _balloonBg{this, "BalloonBg"};
    Part<Countdown> _clock{this, "ClockBg"};
};
const Registered<RaceStartView> RaceStartViewClass("RaceStartView");

}  // namespace
