// The pace at which the balls of a shot burst.
#include <map>

#include "core/event_bus.h"
#include "engine/time/clocks.h"
#include "support/level_scene.h"

namespace {

using enum SkillType;

// Notes when the first wipe begins.
class Start : public Object {
public:
    Start() {
        EnumEventIntParam::Register(EventDefine::WipeBallList, {this, [this](int) {
                                                                    if (time < 0) time = GameTime().now;
                                                                }});
    }
    double time = -1;
};

TEST(Wipes, GoAtThePaceOfTheirSkill) {
    const struct {
        const char* name;
        SkillType skill;
        std::map<int, double> seconds;  // by cell, from the moment when the ball lands in the gap, cell 26
    } cases[] = {
        {"a match, ring by ring", None, {{25, 0.08}, {24, 0.16}, {23, 0.24}}},
        {"red", ThreeCircle, {{26, 0}, {27, 0.28}, {16, 0.28}, {5, 0.28}}},
        {"row", OneRow, {{26, 0}, {25, 0.24}, {27, 0.24}, {24, 0.28}, {29, 0.32}}},
        {"row and column", OneRow | OneCol, {{26, 0.2}, {27, 0.24}, {28, 0.28}, {16, 0.49}, {5, 0.53}}},
        {"laser", LineLaser, {{16, 0.4}, {5, 0.4}}},
    };
    for (const auto& [name, skill, seconds] : cases) {
        SCOPED_TRACE(name);
        const LevelScene level(
            "b g b g b g b g b g b \n"
            " g b g b g b g b g b \n"
            "b g r r r . b g b g b ",
            "rrr", {}, GameType::CleanAll);
        level.UntilReady();
        if (skill != None) level.Board().AddBallSkillState(skill);
        Start start;
        level.Shoot(0);
        std::map<int, double> gone;
        for (int frame = 0; frame < 180; frame++) {
            for (const auto& [cell, wanted] : seconds) {
                if (start.time >= 0 && !level.At(cell)) gone.emplace(cell, GameTime().now - start.time);
            }
            World::RunFrame(1 / 60.0);
        }
        for (const auto& [cell, wanted] : seconds) {
            ASSERT_TRUE(gone.contains(cell)) << cell << "\n" << HeadlessGame::Text();
            EXPECT_NEAR(gone[cell], wanted, 0.02) << cell;
        }
    }
}

}  // namespace
