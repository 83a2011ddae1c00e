// The headless aim must find the same cells as the aim in the scene.
#include "devtools/aim.h"
#include "foundation/tables/level_conf_mgr.h"
#include "shooting/draw_line.h"
#include "support/level_scene.h"

namespace {

TEST(Aim, FindsTheSameCellsWithAndWithoutAScene) {
    const BakedAssets baked;
    for (const int number : {4, 20, 33, 60, 101, 161, 178}) {  // every mode; balloons, ghosts, walls
        const LevelScene level(*LevelConfMgr::LoadFile(number));
        level.UntilReady();
        Aim aim(level.Board());
        for (float degrees = -59.6f; degrees < 60; degrees += 0.7f) {
            const float angle = degrees * float(M_PI / 180);
            const AimPath seen = DrawLine::Instance->Trace({std::sin(angle), std::cos(angle)});
            EXPECT_EQ(aim.Trace(angle).target, seen.target) << "level " << number << " at " << degrees;
        }
    }
}

}  // namespace
