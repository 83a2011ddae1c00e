// Retention panels: before the player leaves a level, shows up to two things they would lose, one after the other.
#pragma once
#include <optional>

#include "engine/scene/node.h"

// The panels' root nodes in the owning popup; instances of ui/Leave*.
struct ILeaveLevel {
    Ref<Node> collect, normal, race, winStreak;
};

// Owned by the quit and out-of-moves popups.
class LeaveLevelController {
public:
    void ViewStart(const ILeaveLevel& roots) { _roots = roots; }  // changes no visibility
    void ResetView();  // back to the normal content; call it when the popup is recycled
    // These show the next panel. They return false if none is left and the player may leave.
    bool Retain();           // replaces the normal content
    bool RetainForPlayOn();  // keeps the normal content visible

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

// After a lost or abandoned attempt: shows an interstitial ad if one is due, then the retry popup.
void LeaveLostLevel();
