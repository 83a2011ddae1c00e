#include "foundation/tables/level_conf.h"

#include <set>

#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf_mgr.h"
#include "support/player_test.h"

namespace {

class Levels : public PlayerTest {
protected:
    // Writes a test level. BossHp tells the levels apart.
    void Write(const std::string& key, int hits) {
        WriteText(key, R"({"Id":)" + key.substr(key.find('/') + 1) + R"(,"BossHp":)" + std::to_string(hits) + "}");
    }
    void WriteText(const std::string& key, const std::string& text) {
        ProgramFolders().assets = folder / "assets";
        WriteFile(folder / "assets/" + key + ".txt", text);
    }
    void WriteLastLevel(int last) {
        ProgramFolders().assets = folder / "assets";
        WriteFile(folder / "assets/Config/GlobalConf.json", R"({"4": {"Num": )" + std::to_string(last) + "}}");
    }
    static int Hits() {
        const auto level = levels().LevelConf();
        return level ? level->BossHp : 0;
    }
    static ConfigMgr& levels() { return ConfigMgr::Instance(); }
};

TEST_F(Levels, OfTheGameCanAllBeRead) {
    const int last = LevelConfMgr::GetMaxLevel();
    ASSERT_GT(last, 0);
    for (int number = 1; number <= last; number++) {
        std::string error;
        const auto level = LevelConfMgr::LoadFile(number, true, &error);
        ASSERT_TRUE(level) << error;
        EXPECT_EQ(level->Id, number);
        EXPECT_FALSE(level->ChessList.empty() || level->BallList.empty()) << number;
    }
    EXPECT_TRUE(LevelConfMgr::IsLevelMax(last + 1));
}

TEST_F(Levels, TheCurrentOneIsThePlayersOwn) {
    WriteLastLevel(3);
    for (int level = 1; level <= 3; level++) Write("Levels/" + std::to_string(level), level * 10);
    User().Level = 2;
    EXPECT_EQ(Hits(), 10);  // not at home yet
    levels().ClearLevelConf();
    Cache.CurScene = SceneType::Main;
    EXPECT_EQ(Hits(), 20);
    Write("Levels/2", 99);
    levels().LoadCurLevelConf();
    EXPECT_EQ(Hits(), 20);  // is read once
    User().Level = 4;
    levels().LoadCurLevelConf();
    EXPECT_EQ(Hits(), 20);  // beyond the last one it stays
    Neighbours::treasureLevel = [] { return 3; };
    levels().LoadCurLevelConf();
    Neighbours::treasureLevel = [] { return 0; };
    EXPECT_EQ(Hits(), 30);
    levels().ClearLevelConf();
    EXPECT_EQ(Hits(), 0);
}

TEST_F(Levels, AnUnreadableLevelFailsToLoad) {
    const struct {
        const char* text;
        const char* reason;
    } Cases[] = {
        {"", "Levels/2.txt: it is missing"},
        {R"({"Id":2,"BallList":[5,5)", "Levels/2.txt: line 1"},
        {"[]", "Levels/2.txt: it is no level"},
        {R"({"Id":2,"BallList":5})", "the field BallList has another type"},
        {R"({"Id":2,"ChessList":[{"Index":0,"Ids":[1]},{"Index":1,"Ids":[1.5,"1"]}]})", "ChessList.1.Ids.1"},
        {R"({"Id":2,"gameMold":5})", "there is no mode 5"},
        {R"({"Id":2,"gameMold":-1})", "there is no mode -1"},
        {nullptr, "Levels/2.txt: it is missing"},
    };
    for (const auto& test : Cases) {
        SCOPED_TRACE(test.text ? test.text : "no file");
        std::filesystem::remove_all(folder / "assets");
        Write("Levels/1", 10);
        if (test.text) WriteText("Levels/2", test.text);
        levels().LoadLevelConf(1);
        EXPECT_EQ(Hits(), 10);
        levels().LoadLevelConf(2);
        levels().LoadLevelConf(2);  // isn't tried again
        EXPECT_TRUE(Logged(test.reason));
        EXPECT_EQ(Logged("LoadAABFile fail level = 2"), !test.text);
        EXPECT_TRUE(TakeErrors().empty());

        levels().LoadLevelConf(1);
        EXPECT_FALSE(levels().LoadLevelReadyGame(2));
        EXPECT_TRUE(Logged("LoadLevelReadyGame Fail:2"));
        EXPECT_TRUE(levels().LoadLevelReadyGame(1));
    }
}

TEST_F(Levels, AnUnknownDifficultyIsNormal) {
    WriteText("Levels/1", R"({"Id":1,"HardType":7000})");
    levels().LoadLevelConf(1);
    EXPECT_EQ(levels().GetLevelHard(), HardType::Normal);
    EXPECT_TRUE(Logged("Levels/1.txt: there is no difficulty 7000"));
}

TEST_F(Levels, HalfOfThePlayersPlayTheSecondSet) {
    Write("Levels/1", 10);
    Write("Levels/2", 20);
    Write("Levels/3", 30);
    Write("Levels_B/1", 11);
    WriteText("Levels_B/2", "{");
    EXPECT_TRUE(levels().LoadLevelReadyGame(3));
    const auto drawn = User().ABTestData.TestLevel;
    EXPECT_NE(drawn, ABTestLevel::Unknow);
    Restart();
    EXPECT_EQ(User().ABTestData.TestLevel, drawn);

    User().ABTestData.TestLevel = ABTestLevel::LevelB_New;
    for (const auto& [level, hits] : {std::pair{1, 11}, {2, 20}, {3, 30}}) {
        EXPECT_TRUE(levels().LoadLevelReadyGame(level));
        EXPECT_EQ(Hits(), hits);
    }
    User().ABTestData.TestLevel = ABTestLevel::LevelA_Default;
    EXPECT_TRUE(levels().LoadLevelReadyGame(1));
    EXPECT_EQ(Hits(), 10);
}

TEST_F(Levels, GiftsDrawFromTheirPool) {
    LevelConf level;
    const auto draws = [&](int cell) {
        std::set<int> seen;
        for (int i = 0; i < 300; i++) seen.insert(level.GiftBallRandom(cell));
        return std::vector(seen.begin(), seen.end());
    };
    const std::vector skills(GlobalConfig::SkillBallIds.begin(), GlobalConfig::SkillBallIds.end());
    EXPECT_EQ(draws(7), skills);
    level.GiftBallPools = {{4, {1, 2}, {5}}, {4, {3}, {6}}, {4, {}, {8}}};
    EXPECT_EQ(draws(6), std::vector{3});
    EXPECT_EQ(draws(7), (std::vector{1, 2}));  // in no pool: the first
    EXPECT_EQ(draws(8), skills);               // an empty pool is ignored
}

TEST_F(Levels, KnowTheirLinksAndSkills) {
    LevelConf level;
    level.ButtonLinkConf = {{3, {10, 11}}, {4, {12}}};
    EXPECT_EQ(level.GetLinkIdByIndex(11), 3);
    EXPECT_EQ(level.GetLinkIdByIndex(13), 0);
    EXPECT_EQ(*level.GetLinkListByIndex(10), (std::vector{10, 11}));
    EXPECT_EQ(level.GetLinkListByIndex(13), nullptr);
    level.BaseSkill = SkillType(5);
    EXPECT_TRUE(level.IsHaveSkill(SkillType(5)));
    EXPECT_FALSE(level.IsHaveSkill(SkillType(3)));
    level.UpdateBulletNum(2);
    level.UpdateBulletNum(0);
    EXPECT_EQ(level.BallList, std::vector<int>(30, 5));
}

TEST_F(Levels, TheEditorWritesWhatTheGameReads) {
    WriteLastLevel(7);
    LevelConfMgr::Copy50LevelFile();
    const std::string text = *ReadFile(LevelConfMgr::GetDefaultPath("8"));
    EXPECT_TRUE(text.starts_with(R"({"Id":0,"gameMold":1,"HardType":0,"BallList":[5,5,)")) << text;
    EXPECT_TRUE(text.ends_with(R"(5],"ChessList":[],"TotolColors":[],"RotateColor":[],"BaseSkill":15,"PropSkill":7,)"
                               R"("BossHp":5,"BossBalls":[],"SpriteBallsId":[],"SpriteBallTypes":[]})"))
        << text;
    EXPECT_EQ(ReadFile(LevelConfMgr::GetDefaultPath("default")), text);
    EXPECT_TRUE(FileExists(LevelConfMgr::GetDefaultPath("57")));
    LevelConf level = *LevelConfMgr::LoadPersistentFile(57);
    level.ChessList = {{3, {1, 1001}}};
    EXPECT_TRUE(LevelConfMgr::SavePresistentFile(57, level));
    EXPECT_EQ(LevelConfMgr::LoadPersistentFile(57)->ChessList[0].Ids, (std::vector{1, 1001}));
    LevelConfMgr::SavePresistentFile(8, level);
    std::filesystem::remove(LevelConfMgr::GetDefaultPath("9"));
    Cache.IsWithTools = true;
    LevelConfMgr::Copy50LevelFile();
    EXPECT_TRUE(FileExists(LevelConfMgr::GetDefaultPath("9"))) << "it counts on from the last that exists";
    EXPECT_EQ(LevelConfMgr::LoadPersistentFile(58), nullptr) << "and stops at the next that exists";

    ProgramFolders().content = folder / "content";
    EXPECT_TRUE(LevelConfMgr::SaveResourceFile(57, level));
    EXPECT_EQ(LevelConfMgr::LoadResourceFile(57)->ChessList.size(), 1u);
}

}  // namespace
