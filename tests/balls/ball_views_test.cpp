// The view of every ball and element kind appears, reacts and leaves no nodes behind.
#include <fmt/core.h>

#include "board/game_base.h"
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
        SCOPED_TRACE(fmt::format("record {}", record.Id));
        const LevelScene level(LevelWith(record));
        level.UntilReady();
        level.Run(1);  // a mirror shows that it took the launcher's colour
        const Ref<BallCtrl> ball = level.At(5);
        ASSERT_TRUE(ball);
        check(level, ball);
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
