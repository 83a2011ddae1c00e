// What a player is shown who is about to leave a level: one after the other, at most two things that would be lost.
#pragma once
#include <optional>

#include "engine/scene/node.h"

// The content roots of the popup that asks. They are instances of ui/Leave*.
struct ILeaveLevel {
    Ref<Node> collect, normal, race, winStreak;
};

// Owned by the popup that asks.
class LeaveLevelController {
public:
    void ViewStart(const ILeaveLevel& roots) { _roots = roots; }  // changes no visibility
    void ResetView();  // back to the normal content; call it when the popup is recycled
    // These show the next panel. False: there is none, the player may go.
    bool Retain();           // in place of the normal content
    bool RetainForPlayOn();  // beside it

private:
    enum class QuitViewStates { Life, Rewards, Race, Colloct, WinStreak };
    bool IsAtStake(QuitViewStates state) const;
    void Show(QuitViewStates state);
    void ShowRewardsInfo();
    void ShowLostInfo();
    void ShowRaceView();
    void ShowWinStreakView(QuitViewStates last);
    std::optional<QuitViewStates> ReturnShowWiht(QuitViewStates last) const;
    void ShowSigleWinStreakView();
    void ShowMagicBoxAndOther(QuitViewStates other);

    ILeaveLevel _roots;
    QuitViewStates _curState = QuitViewStates::Life;
    int _shown = 0;
};

// The run is over without a win: perhaps an advertisement, then the page for another try.
void LeaveLostLevel();
