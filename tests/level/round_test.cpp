// What a shot sets off, in the level's own scene.
#include <algorithm>
#include <cmath>

#include "board/convert_coord.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "foundation/level_conf_mgr.h"
#include "level/chase_boss_game_mold.h"
#include "level/rotate_map_game_mold.h"
#include "level/upwards_game_mold.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
#include "support/level_scene.h"

namespace {

struct Shot {
    SkillType skill = SkillType::None;
    int target = -1;
    std::vector<int> balloons;  // that it crossed
    float turned = 0;           // a flower, in degrees
    std::string after;          // the level as text
};

// Notes which balloons burst on the way.
class Watch : public Object {
public:
    Watch() { EnumEventIntParam::Register(EventDefine::EmptyBallWipe, {this, &Watch::OnBurst}); }
    std::vector<int> Take() { return std::exchange(_balloons, {}); }

private:
    void OnBurst(int cell) { _balloons.push_back(cell); }
    std::vector<int> _balloons;
};

int SameColors(const GameBase& board, int cell, EColorType color) {
    int count = 0;
    for (const int next : ConvertCoord::Neighbors(cell)) {
        const BallBase* ball = board.GetBallBaseByIndex(next);
        count += ball && ball->IsMatchColor(color);
    }
    return count;
}

Point Toward(float degrees) {  // from straight up, to the right
    const float angle = degrees * float(M_PI / 180);
    return {std::sin(angle), std::cos(angle)};
}

// To where most neighbours have the ball's colour.
float ChooseAngle(const GameBase& board) {
    float best = 0;
    int most = -1;
    for (float degrees = -58; degrees <= 58; degrees += 0.5f) {
        const AimPath path = DrawLine::Instance->Trace(Toward(degrees));
        if (path.target < 0 || !BallFlyCtrl::CanStart(path)) continue;
        const int count = SameColors(board, path.target, BornBoxMgr::Instance().GetFirstBabyColor());
        if (count <= most) continue;
        most = count;
        best = degrees;
    }
    return best;
}

// With a finger; answers the cell that it aimed at.
int ShootAt(float degrees) {
    const Point finger = ScreenFromWorld(BornBoxCtrl::Instance->LaunchBallPos() + Toward(degrees) * 4);
    for (const auto kind : {InputEvent::Press, InputEvent::Release}) {
        SendInput({kind, 0, finger, {}});
        World::RunFrame(1 / 60.0);
    }
    return CreateBall::Instance->TargetIndex;
}

// Every ball of the model has its view in its cell, and nobody else has one.
void ExpectViews(const LevelScene& level) {
    const GameBase& board = level.Board();
    int views = 0;
    MainGame::Instance->EachBallCtrl([&](BallCtrl& view) {
        if (view.GetCurBall()->BubbleState() == BubbleState::None && !board.GetBallBaseByBallId(view.Id()))
            return;  // of a later flower
        views++;
        const int cell = view.GetBallIndex();
        EXPECT_EQ(board.GetBallIdByIndex(cell), view.Id()) << "cell " << cell;
        EXPECT_NEAR(Distance(view.node->WorldPosition(), CreateBall::Instance->GetSquareByIndex(cell)), 0, 0.01)
            << cell;
        EXPECT_EQ(view.CurState, BallState::STATIC) << cell;
    });
    EXPECT_EQ(views, board.GameBallNum());
}

// So does the animal of a mode that has one.
void ExpectAnimal(const GameBase& board) {
    const auto* upwards = dynamic_cast<const UpwardsGameMold*>(&board);
    const auto* boss = dynamic_cast<const ChaseBossGameMold*>(&board);
    if (!upwards && !boss) return;
    const Ref<Node> animal = MainGame::Instance->fields.GameRoot->FindBelow(upwards ? "FlyAnimal" : "BossAnimal");
    const int cell = upwards ? upwards->MovePos() : boss->BossPos();
    const Point off = animal->WorldPosition() - CreateBall::Instance->GetSquareByIndex(cell);
    EXPECT_NEAR(off.y, 0, 0.01) << cell;
    EXPECT_NEAR(off.x, 0, upwards ? 0.4 : 0.01) << cell;  // the puppy keeps off the walls
}

void ArmSkill(GameBase& board, SkillType skills) {
    for (int skill = 1; skill <= 8; skill *= 2) {
        if (int(skills) & skill) board.AddBallSkillState(SkillType(skill));
    }
}

bool IsBusy() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    return game.GameState() == GameState::Playing && !game.StateIsPlayGame();
}

class LevelInItsScene : public testing::TestWithParam<int> {};

TEST_P(LevelInItsScene, GoesAsItsRulesSay) {
    const auto conf = LevelConfMgr::LoadFile(GetParam());
    ASSERT_TRUE(conf);
    std::vector<Shot> shots;
    {
        const LevelScene level(*conf);
        level.UntilReady();
        level.Run(1);
        Watch watch;
        const GameTypeMgr& game = GameTypeMgr::Instance();
        while (game.GameState() == GameState::Playing && shots.size() < 60) {
            const auto skill = SkillType(shots.size() % 3 == 2 ? 1 + shots.size() % 15 : 0);
            ArmSkill(level.Board(), skill);
            const int left = BornBoxMgr::Instance().GetRemainNum();
            const int target = ShootAt(ChooseAngle(level.Board()));
            ASSERT_LT(BornBoxMgr::Instance().GetRemainNum(), left) << HeadlessGame::Text();
            const double turning = conf->gameMold == GameType::RotateMap ? 1.6 : 0;
            for (double time = 0; time < turning || (time < 20 && IsBusy()); time += 1 / 60.0) level.Run(1 / 60.0);
            ASSERT_FALSE(IsBusy()) << HeadlessGame::Text();
            shots.push_back({skill, target, watch.Take(), level.Board().GetRotateMapAngle(), HeadlessGame::Text()});
            if (game.GameState() == GameState::Playing) {
                ExpectViews(level);
                ExpectAnimal(level.Board());
            }
            if (HasFailure()) FAIL() << "after shot " << shots.size() << " at " << target << "\n" << shots.back().after;
        }
        level.Run(12);
        for (const Ref<Node>& parent : {MainGame::Instance->DropBallTf(), MainGame::Instance->SkillEffectTf()}) {
            EXPECT_EQ(parent->ChildCount(), 0) << parent->FirstChild()->Name();
        }
    }
    Play play(*conf);
    for (size_t i = 0; i < shots.size(); i++) {
        ArmSkill(play.Board(), shots[i].skill);
        ASSERT_TRUE(play->Shoot(shots[i].target, shots[i].balloons));
        if (auto* flowers = dynamic_cast<RotateMapGameMold*>(&play.Board())) {
            flowers->SetRotateMapAngle(shots[i].turned);
            flowers->TouchWalls();
        }
        ASSERT_EQ(HeadlessGame::Text(), shots[i].after) << "after shot " << i + 1 << " at " << shots[i].target;
    }
}

INSTANTIATE_TEST_SUITE_P(Some, LevelInItsScene,
                         testing::Values(4, 11, 12, 20, 26, 30, 59, 60, 83, 91, 106, 110, 126, 128, 131, 151, 155, 157,
                                         159, 178, 190));

}  // namespace
