#include "foundation/saves/user_module.h"

#include "foundation/saves/setting_data.h"
#include "support/player_test.h"

namespace {

class Player : public PlayerTest {
protected:
    int64_t Now() const { return clock->utcMilliseconds / 1000; }
};

TEST_F(Player, LivesComeBackOneEveryHalfHour) {
    EXPECT_EQ(User().GetEnergy(), 5);
    EXPECT_EQ(User().GetRecoverTime(), 0);
    EXPECT_TRUE(User().DelEnergy(1));
    clock->Advance(1799);
    EXPECT_EQ(User().GetEnergy(), 4);
    EXPECT_EQ(User().GetRecoverTime(), 1);
    clock->Advance(1);
    EXPECT_TRUE(User().IsFull());
    EXPECT_EQ(User().StartRecoverTime, 0);

    EXPECT_FALSE(User().DelEnergy(6));
    EXPECT_TRUE(User().DelEnergy(3));
    clock->Advance(2000);
    Restart();
    EXPECT_EQ(User().GetEnergy(), 3);
    EXPECT_EQ(User().GetRecoverTime(), 1600);  // the time already waited counts
    EXPECT_TRUE(User().AddEnergy(2, true));
    EXPECT_EQ(User().GetRecoverTime(), 0);
    EXPECT_FALSE(User().AddEnergy(1, true));
}

TEST_F(Player, LivesHandleClockChanges) {
    User().DelEnergy(5);
    EXPECT_TRUE(User().EnergyEmpty());
    clock->utcMilliseconds -= 86400'000;
    EXPECT_EQ(User().GetEnergy(), 0);
    clock->utcMilliseconds += int64_t(500) * 365 * 86400'000;
    EXPECT_EQ(User().GetEnergy(), 5);
}

TEST_F(Player, EndlessLivesAddUp) {
    User().DelEnergy(3);
    User().AddInfiniteTime(3600);
    User().AddInfiniteTime(3600);
    EXPECT_EQ(User().GetInfiniteTime(), 7200);
    EXPECT_FALSE(User().DelEnergy(1));
    EXPECT_EQ(User().GetEnergy(), 5);
    clock->Advance(7200);
    EXPECT_TRUE(User().HasInfiniteEnergy());
    clock->Advance(1);
    EXPECT_FALSE(User().HasInfiniteEnergy());
    User().AddInfiniteTime(60);
    EXPECT_EQ(User().InfiniteStartTime, Now());
    clock->utcMilliseconds -= 10'000;  // before the window began
    EXPECT_FALSE(User().HasInfiniteEnergy());
}

TEST_F(Player, KeepsTheZoneOfTheFirstDay) {
    FreeSingletons();
    clock->zoneSeconds = 8 * 3600;
    DataManager::Instance().Init();
    EXPECT_EQ(User().LocalZone, 8);
    User().Save();
    clock->zoneSeconds = -5 * 3600;
    Restart();
    EXPECT_EQ(User().TryGetLocalZone(), 8);
}

TEST_F(Player, WinStreaksGrowToFourFromTheirLevelOn) {
    Cache.WinStreakNum = 2;
    User().AddContinuousWinNum();
    EXPECT_EQ(User().ContinuousWin, 1);
    User().Level = 22;
    for (const int streak : {3, 4, 4}) {
        User().AddContinuousWinNum();
        EXPECT_EQ(User().ContinuousWin, streak);
        EXPECT_EQ(Cache.WinStreakNum, 0);
        Cache.WinStreakNum = User().ContinuousWin;
    }
    User().ClearContinuousWinNum();
    EXPECT_EQ(User().ContinuousWin, 0);
}

TEST_F(Player, CountsLevelsForTheNewcomerGiftsUntilAllAreTaken) {
    User().NextLevel();
    User().NewcomeGiftIndex = 3;
    User().NextLevel();
    EXPECT_EQ(User().Level, 3);
    EXPECT_EQ(User().NewcomeTotalLv, 1);
    User().NewcomeGiftIndex = 0;
    Setting().AdsAppCode = 1032;
    EXPECT_FALSE(User().IsInNewcomeGift());
}

TEST_F(Player, NameRoundTripsAndLooksHaveDefaults) {
    EXPECT_EQ(User().GetPlayerAvatar(), "common_avatar_001");
    EXPECT_EQ(User().GetPlayerFrame(), "common_avatar_101");
    for (const std::string name : {"Zoë & 100% \"Tea\"/🫖", "", "+ a b"}) {
        User().SetPlayerName(name);
        EXPECT_EQ(User().GetPlayerName(), name);
        EXPECT_EQ(User().PlayerName.find_first_of(" &/\""), std::string::npos);
    }
    User().AddClothes(2);
    EXPECT_EQ(User().RoleClothesList.size(), 2u);
    User().RoleIndex = 0;
    EXPECT_EQ(User().GetRoleIndex(), 1);
}

}  // namespace
