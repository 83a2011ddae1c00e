#include "level_ui/leave_level.h"

#include "foundation/saves/user_module.h"
#include "home/home_test.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/neighbours.h"

namespace {

class LeavingALevel : public HomeTest {
protected:
    LeavingALevel() {
        User().Level = 30;
        view = Assets::Make("PopView/QuitLevel", World::Scene());
    }

    // The panels shown on each attempt to quit, until the player may leave.
    std::string PanelsShown() {
        const Ref<Node> frame = view->Find("FrameImage");
        leave.ViewStart({frame->Find("Collect"), frame->Find("Normal"), frame->Find("Race"), frame->Find("WinStreak")});
        leave.ResetView();
        std::string trace;
        while (leave.Retain()) {
            for (const char* panel :
                 {"Normal", "Collect/EnoughRoot", "Collect/LoseRoot", "Race/AirShipRoot", "Race/BalloonRoot",
                  "WinStreak/WinStreakRoot", "WinStreak/WIthOtherRoot/Lose/Other/RaceLose",
                  "WinStreak/WIthOtherRoot/Lose/Other/Collect"}) {
                if (frame->Find(panel)->IsActive())
                    trace += std::string(panel).substr(std::string(panel).rfind('/') + 1) + " ";
            }
        }
        return trace;
    }

    Ref<Node> view;
    LeaveLevelController leave;
};

TEST_F(LeavingALevel, ShowsAtMostTwoThingsThatWouldBeLost) {
    const struct {
        bool goal;
        const char* race;
        int streak;
        const char* trace;
    } Cases[] = {{false, "", 0, ""},
                 {false, "", 2, "WinStreakRoot "},
                 {false, "AirShip", 0, "AirShipRoot "},
                 {false, "Balloon", 3, "BalloonRoot WinStreakRoot "},
                 {true, "", 0, "EnoughRoot "},
                 {true, "AirShip", 0, "EnoughRoot AirShipRoot "},
                 {true, "AirShip", 4, "EnoughRoot RaceLose "}};
    for (const auto& test : Cases) {
        Neighbours::runningRace = [&] { return test.race; };
        Neighbours::collectGoal = [&](int) {
            return test.goal ? std::optional(CollectGoal{20, {{PropID::ThreeBallBooster, 1}}}) : std::nullopt;
        };
        Cache.WinStreakNum = test.streak;
        GameDataMgr::Instance().CollectItem = test.goal ? PropID::Tomato : PropID::None;
        EXPECT_EQ(PanelsShown(), test.trace);
    }
}

}  // namespace
