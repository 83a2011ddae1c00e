// How the level's camera follows the play.
#include "board/grid/convert_coord.h"
#include "engine/platform/input.h"
#include "level/camera_move_ctrl.h"
#include "support/level_scene.h"

namespace {

std::string FullRows(int count) {
    std::string rows;
    for (int row = 0; row < count; row++) rows += row % 2 ? "r r r r r r r r r r\n" : "b b b b b b b b b b b\n";
    return rows;
}

TEST(LevelCamera, RisesToWhereAShotGoesAndNeverDownWithinARound) {
    const LevelScene level(FullRows(16));
    level.UntilReady();
    MainGame::Instance->BallStartFly();  // the lowest ball is in row 15: at rest the camera shows row 5 and below
    CameraMoveCtrl& camera = *CameraMoveCtrl::Instance;
    const auto heightAfter = [&](int row) {
        int arrived = 0;
        camera.MoveCamera(ConvertCoord::GetOffsetCoord(0, row), [&] { arrived++; });
        level.Run(0.5);
        EXPECT_EQ(arrived, 1) << row;
        return camera.node->WorldPosition().y / ConvertCoord::RowHeight;
    };
    EXPECT_NEAR(heightAfter(7), 0, 1e-3f);
    EXPECT_NEAR(heightAfter(3), 4, 1e-3f);
    EXPECT_NEAR(heightAfter(4), 4, 1e-3f);
    EXPECT_NEAR(heightAfter(1), 6, 1e-3f);
    const Ref<Node> boosters = MainGame::Instance->GamePanel()->Find("BottomImg");
    EXPECT_EQ(boosters->Alpha(), 0) << "they would cover the launcher";
    bool home = false;
    camera.InitCameraPos([&] { home = true; });
    level.Run(0.4);
    EXPECT_GT(camera.node->WorldPosition().y, 1) << "it stays for half a second";
    level.Run(0.6);
    EXPECT_TRUE(home);
    EXPECT_EQ(camera.node->WorldPosition().y, 0);
    EXPECT_EQ(boosters->Alpha(), 1);
}

TEST(LevelCamera, TapsSpeedUpTheOpeningPan) {
    const auto wayOf = [](int taps, int pointer = 0) {
        const LevelScene level(FullRows(40));
        const float start = CameraMoveCtrl::Instance->node->WorldPosition().y;
        for (int tap = 0; tap < taps; tap++) {
            SendInput({InputEvent::Press, pointer, {500, 900}, {}});
            SendInput({InputEvent::Release, pointer, {500, 900}, {}});
        }
        level.Run(0.25);
        ResetInput();
        return start - CameraMoveCtrl::Instance->node->WorldPosition().y;
    };
    EXPECT_NEAR(wayOf(0), 15 * 0.25f, 0.5f);
    EXPECT_GT(wayOf(1), 2 * wayOf(0));
    EXPECT_EQ(wayOf(1, RightButton), wayOf(0));
}

}  // namespace
