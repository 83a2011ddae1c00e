#include "foundation/saves/user_module.h"

#include "core/event_bus.h"
#include "foundation/saves/setting_data.h"
#include "support/player_test.h"

namespace {

class Player : public PlayerTest {
protected:
    UserModule& user() { return DataManager::Get<UserModule>(); }
    int64_t Now() const { return clock->utcMilliseconds / 1000; }
};

TEST_F(Player, LivesComeBackOneEveryHalfHour) {
    EXPECT_EQ(user().GetEnergy(), 5);
    EXPECT_EQ(user().GetRecoverTime(), 0);
    EXPECT_TRUE(user().DelEnergy(1));
    clock->Advance(1799);
    EXPECT_EQ(user().GetEnergy(), 4);
    EXPECT_EQ(user().GetRecoverTime(), 1);
    clock->Advance(1);
    EXPECT_TRUE(user().IsFull());
    EXPECT_EQ(user().StartRecoverTime, 0);

    EXPECT_FALSE(user().DelEnergy(6));
    EXPECT_TRUE(user().DelEnergy(3));
    clock->Advance(2000);
    Restart();
    EXPECT_EQ(user().GetEnergy(), 3);
    EXPECT_EQ(user().GetRecoverTime(), 1600);  // the time already waited counts
    EXPECT_TRUE(user().AddEnergy(2, true));
    EXPECT_EQ(user().GetRecoverTime(), 0);
    EXPECT_FALSE(user().AddEnergy(1, true));
}

TEST_F(Player, LivesHandleClockChanges) {
    user().DelEnergy(5);
    EXPECT_TRUE(user().EnergyEmpty());
    clock->utcMilliseconds -= 86400'000;
    EXPECT_EQ(user().GetEnergy(), 0);
    clock->utcMilliseconds += int64_t(500) * 365 * 86400'000;
    EXPECT_EQ(user().GetEnergy(), 5);
}

TEST_F(Player, EndlessLivesAddUp) {
    user().DelEnergy(3);
    user().AddInfiniteTime(3600);
    user().AddInfiniteTime(3600);
    EXPECT_EQ(user().GetInfiniteTime(), 7200);
    EXPECT_FALSE(user().DelEnergy(1));
    EXPECT_EQ(user().GetEnergy(), 5);
    clock->Advance(7200);
    EXPECT_TRUE(user().HasInfiniteEnergy());
    clock->Advance(1);
    EXPECT_FALSE(user().HasInfiniteEnergy());
    user().AddInfiniteTime(60);
    EXPECT_EQ(user().InfiniteStartTime, Now());
    clock->utcMilliseconds -= 10'000;  // before the window began
    EXPECT_FALSE(user().HasInfiniteEnergy());
}

TEST_F(Player, KeepsTheZoneOfTheFirstDay) {
    FreeSingletons();
    clock->zoneSeconds = 8 * 3600;
    DataManager::Instance().Init();
    EXPECT_EQ(user().LocalZone, 8);
    user().Save();
    clock->zoneSeconds = -5 * 3600;
    Restart();
    EXPECT_EQ(user().TryGetLocalZone(), 8);
}

TEST_F(Player, WinStreaksGrowToFourFromTheirLevelOn) {
    Cache.WinStreakNum = 2;
    user().AddContinuousWinNum();
    EXPECT_EQ(user().ContinuousWin, 1);
    user().Level = 22;
    for (const int streak : {3, 4, 4}) {
        user().AddContinuousWinNum();
        EXPECT_EQ(user().ContinuousWin, streak);
        EXPECT_EQ(Cache.WinStreakNum, 0);
        Cache.WinStreakNum = user().ContinuousWin;
    }
    user().ClearContinuousWinNum();
    EXPECT_EQ(user().ContinuousWin, 0);
}

TEST_F(Player, CountsLevelsForTheNewcomerGiftsUntilAllAreTaken) {
    user().NextLevel();
    user().NewcomeGiftIndex = 3;
    user().NextLevel();
    EXPECT_EQ(user().Level, 3);
    EXPECT_EQ(user().NewcomeTotalLv, 1);
    user().NewcomeGiftIndex = 0;
    DataManager::Get<SettingData>().AdsAppCode = 1032;
    EXPECT_FALSE(user().IsInNewcomeGift());
}

TEST_F(Player, NameRoundTripsAndLooksHaveDefaults) {
    EXPECT_EQ(user().GetPlayerAvatar(), "common_avatar_001");
    EXPECT_EQ(user().GetPlayerFrame(), "common_avatar_101");
    for (const std::string name : {"Zoë & 100% \"Tea\"/🫖", "", "+ a b"}) {
        user().SetPlayerName(name);
        EXPECT_EQ(user().GetPlayerName(), name);
        EXPECT_EQ(user().PlayerName.find_first_of(" &/\""), std::string::npos);
    }
    user().AddClothes(2);
    EXPECT_EQ(user().RoleClothesList.size(), 2u);
    user().RoleIndex = 0;
    EXPECT_EQ(user().GetRoleIndex(), 1);
}

}  // namespace
