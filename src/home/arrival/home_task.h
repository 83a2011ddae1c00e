// Registers a home task that opens one popup automatically and ends when the popup closes:
//     const HomeTask lives(EMainTaskType::BuyLife, HasNoLives, {"MoreLives", PopType::Normal});
#pragma once
#include "home/pages/home_view.h"
#include "ui/main_task.h"

struct HomeTaskExtras {
    bool (*isStillWanted)() = nullptr;  // checked again just before the task runs
    void (*begin)() = nullptr;          // called before the popup opens
    void (*dismissed)() = nullptr;      // called when the popup has closed
    bool movesIn = false;               // the home UI slides back in, even if another popup follows
    bool endsAtHome = false;            // the task ends only once the home UI has slid back in
    double DelayTime = 0.1;             // seconds until the next task starts
};
struct HomeTask {
    HomeTask(EMainTaskType type, bool (*isEnabled)(), HomePopup popup, HomeTaskExtras extras = {});
};
