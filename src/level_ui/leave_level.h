// What a player is shown who is about to leave a level: one after the other, at most two things that would be lost.
#pragma once

#include "engine/scene/node.h"

// Belongs to the popup that asks. Its parts are pieces of ui/Leave*.
class LeaveLevelController {
public:
    struct Roots {
        Ref<Node> collect, normal, race, winStreak;
    };
    // Changes nothing that is shown. `keepsNormal`: the popup's normal content stays beside the panels.
    void ViewStart(const Roots& roots, bool keepsNormal);
    void ResetView();  // back to the normal content; call it when the popup is recycled
    bool Retain();     // shows the next thing; false: there is none, the player may go

private:
    enum class QuitViewStates { Life, Rewards, Race, Colloct, WinStreak };
    bool IsAtStake(QuitViewStates state) const;
    void Show(QuitViewStates state);
    void ShowRewardsInfo();
    void ShowLostInfo();
    void ShowRaceView();
    void ShowWinStreakView(QuitViewStates last);

    Roots _roots;
    QuitViewStates _curState = QuitViewStates::Life;
    int _shown = 0;
    bool _keepsNormal = false;
};

// The run is over without a win: perhaps an advertisement, then the page for another try.
void LeaveLostLevel();
