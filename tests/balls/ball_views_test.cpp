// The view of every ball and element kind appears, reacts and leaves no nodes behind.
#include <fmt/core.h>

#include "board/game_base.h"
#include "core/platform_facts.h"
#include "engine/text/text.h"
#include "shooting/born_box_ctrl.h"
#include "support/level_scene.h"

namespace {

// A level with this ball, or a plain one under this element, in cell 5.
LevelConf LevelWith(const BallConfig& record) {
    const bool isElement = record.Id >= 1000;
    return ReadLevel("r r r r r x r r r r r", "rr",
                     {{'x', isElement ? std::vector{1, record.Id} : std::vector{record.Id}}});
}

void EachKind(const std::function<void(const LevelScene& level, Ref<BallCtrl> ball)>& check) {
    LoadBallRecords();
    for (const BallConfig& record : std::vector(BallConfMgr::Instance().TotalConfigs())) {
        if (record.ClassType == BubbleType::None || record.Id <= 0) continue;
        if (record.ClassType == BubbleType::RotateMapBall || record.Id == BallConfig::RandGiftElementId) continue;
        for (const int memory : {8000, 1024}) {
            if (memory == 1024 && record.PrefabName.empty()) continue;  // it has no low-end template
            SCOPED_TRACE(fmt::format("record {}, {} MB", record.Id, memory));
            const int usual = std::exchange(Platform().memory, memory);
            const LevelScene level(LevelWith(record));
            level.UntilReady();
            Platform().memory = usual;
            level.Run(1);  // a mirror shows that it took the launcher's colour
            const Ref<BallCtrl> ball = level.At(5);
            ASSERT_TRUE(ball);
            check(level, ball);
        }
    }
}

size_t NodesBelow(const Node& node) {
    size_t count = 0;
    for (Node* child = node.FirstChild(); child; child = child->Next()) count += 1 + NodesBelow(*child);
    return count;
}

TEST(BallViews, EveryKindGoesWithoutATrace) {
    EachKind([](const LevelScene& level, Ref<BallCtrl> ball) {
        const size_t before = NodesBelow(*World::Scene()), own = 1 + NodesBelow(*ball->node);
        MainGame::Instance->BallMapRemoveBall(*ball);
        ball->PlayDestoryEffect(SkillType::None);
        level.Run(3);
        EXPECT_FALSE(ball);
        EXPECT_EQ(NodesBelow(*World::Scene()), before - own);
    });
}

TEST(BallViews, EveryKindTakesPartInARoundAndFalls) {
    EachKind([](const LevelScene& level, Ref<BallCtrl> ball) {
        ball->Aimed();
        level.Run(0.2);
        ball->CancelAimed();
        ball->OnWipeNeighbor(4);
        ball->OnInitiative();
        ball->PlayIdle();
        level.Run(0.5);
        if (!ball) return;
        ball->AddRigidbody();
        level.Run(3);
        EXPECT_FALSE(ball);
    });
}

// The keys of the pictures that a ball shows.
std::string PicturesOf(const BallCtrl& ball) {
    std::string keys;
    for (const Ref<Sprite>& sprite : ball.node->GetAllBelow<Sprite>()) {
        if (sprite->node->IsActive()) keys += sprite->fields.picture.Key() + " ";
    }
    return keys;
}

TEST(BallViews, ADyedBallShowsItsNewColour) {
    const std::pair<int, const char*> redKinds[] = {{6, "pet-fox"},     {29, "ball-fairy-green"},
                                                    {38, "icon_10027"}, {51, "icon_10039"},
                                                    {55, "sub-green"},  {74, "ball-firefly-green"}};
    for (const auto& [id, green] : redKinds) {
        const LevelScene level("r x", "rr", {{'x', {id}}});
        level.UntilReady();
        level.At(1)->GetCurBall()->ChangeNormalColor(EColorType::Green);
        level.At(1)->ChgBallColor();
        level.Run(0.1);
        const std::string shown = PicturesOf(*level.At(1));
        EXPECT_NE(shown.find(green), std::string::npos) << shown;
        EXPECT_EQ(shown.find("-red"), std::string::npos) << shown;
    }
}

void ShootAt(const LevelScene& level, int cell) {
    level.Shoot(LevelScene::AngleTo(cell));
    level.UntilRoundEnds();
}

TEST(BallViews, ARoundChangesTheLookOfABudAndOfARoundRandomBall) {
    const LevelScene level("G b c . r r f", "rr", {{'c', {16}}, {'f', {27}}});
    level.UntilReady();
    ShootAt(level, 15);
    level.Run(1);
    EXPECT_NE(PicturesOf(*level.At(6)).find("ball-flower-red"), std::string::npos);
    const BallBase& changing = *level.At(2)->GetCurBall();
    EXPECT_NE(changing.ColorType(), EColorType::Red);
    EXPECT_NE(PicturesOf(*level.At(2)).find(changing.BallConfig().Sp()), std::string::npos);
}

TEST(BallViews, AClockCountsDownAndBecomesAPlainBall) {
    for (const std::vector<int>& clock : {std::vector{71}, {71, 1036}}) {  // bare, and under a helmet
        const LevelScene level("T G b g b g b g b g b", "rrrrrrrr", {{'T', clock}});
        level.UntilReady();
        for (int left = 4; left >= 0; left--) {
            level.Shoot(float(8 * left - 12));
            level.UntilRoundEnds();
            level.Run(1);
            const std::string shown = PicturesOf(*level.At(0)), face = fmt::format("ball-clock-{}", left);
            EXPECT_NE(shown.find(left > 0 ? face : "ball-"), std::string::npos) << shown;
            EXPECT_EQ(shown.find(fmt::format("ball-clock-{}", left + 1)), std::string::npos) << shown;
        }
        EXPECT_EQ(level.At(0)->GetCurBall(), level.Board().GetBallBaseByIndex(0));
    }
}

TEST(BallViews, TheLauncherShowsWonBallsWhenTheirFairyLands) {
    const std::pair<int, int> gains[] = {{51, 3}, {55, -1}, {71, 5}};  // add ball, subtract ball, clock
    for (const auto& [id, gain] : gains) {
        SCOPED_TRACE(id);
        const LevelScene level("G # # # F x", "rrrrrr", {{'F', {23}}, {'x', {id}}});
        level.UntilReady();
        const Ref<Text> counter = BornBoxCtrl::Instance->node->Find("Middle/RemainNum")->Get<Text>();
        level.Shoot(LevelScene::AngleTo(15));
        for (int frame = 0; level.At(5) && frame < 300; frame++) level.Run(1 / 60.0);
        level.Run(0.6);
        EXPECT_EQ(counter->fields.text, "5");
        level.Run(0.4);
        EXPECT_EQ(counter->fields.text, std::to_string(5 + gain));
    }
}

TEST(BallViews, AFarAircraftFliesSlowerButLandsOnTime) {
    const LevelScene level("r a", "rr", {{'a', {3, 1035}}});
    level.UntilReady();
    const Ref<BallCtrl> ball = level.At(1);
    const Point cell = ball->node->WorldPosition();
    for (const float way : {10.0f, 20.0f}) {
        ball->node->SetWorldPosition(cell - Point{0, way});
        ball->OnEndStandby();
        level.Run(0.95);
        EXPECT_EQ(Distance(ball->node->WorldPosition(), cell) > 1, way > 15) << way;
        level.Run(0.15);
        EXPECT_NEAR(Distance(ball->node->WorldPosition(), cell), 0, 0.01) << way;
    }
}

}  // namespace
