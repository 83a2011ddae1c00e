// What opens one popup at home by itself, and ends with it:
//     const HomeTask lives(EMainTaskType::BuyLife, HasNoLives, {"MoreLives", PopType::Normal});
#pragma once
#include "home/pages/home_view.h"
#include "ui/main_task.h"

struct HomeTaskExtras {
    bool (*isStillWanted)() = nullptr;  // asked again when its turn has come
    void (*begin)() = nullptr;          // before it opens
    void (*dismissed)() = nullptr;      // when the player has closed it
    bool movesIn = false;               // the interface comes back after it, even if another popup follows
    bool endsAtHome = false;            // only when that has happened
    double DelayTime = 0.1;             // seconds until the next one begins
};
struct HomeTask {
    HomeTask(EMainTaskType type, bool (*isEnabled)(), HomePopup popup, HomeTaskExtras extras = {});
};
