// Commands for a level that is being played.
#include <cmath>
#include <iostream>

#include "board/board_hosts.h"
#include "board/views/create_ball.h"
#include "course.h"
#include "devtools/aim.h"
#include "driver.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "foundation/cache.h"
#include "level/bottom_game_ctrl.h"
#include "level/headless_game.h"
#include "level/main_game.h"
#include "level/modes/rotate_center_ctrl.h"
#include "level/round/magic_box.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
#include "shooting/scene_board.h"

namespace {

constexpr float AimLength = 4;  // from the cup to the finger
constexpr double RoundSeconds = 60;

std::string WhyBusy() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const bool waits = game.GameState() == GameState::Playing && !game.StateIsPlayGame();
    if (waits) return "the round hasn't ended";
    return RotateCenterCtrl::Instance && RotateCenterCtrl::Instance->IsTurning() ? "the flower is turning" : "";
}

Point Toward(float degrees) {  // degrees clockwise from straight up
    const float angle = degrees * float(M_PI / 180);
    return {std::sin(angle), std::cos(angle)};
}

// Aims at the middle of the widest gap that leads to the cell, with the fewest bounces. The laser aims straight.
float FindAngle(int cell) {
    if (GameTypeMgr::Instance().GameModel().HasBallSkill(SkillType::LineLaser)) {
        const Point way = CreateBall::Instance->GetSquareByIndex(cell) - BornBoxCtrl::Instance->LaunchBallPos();
        return DegreesOf({way.y, way.x});
    }
    constexpr float step = 0.25f;
    struct Gap {
        float from = 0, to = -1;
        int bounces = 0;
    } best, now;
    for (float degrees = -60 + step; degrees < 60; degrees += step) {
        const AimPath path = DrawLine::Instance->Trace(Toward(degrees));
        if (path.target != cell) {
            now = {};
            continue;
        }
        if (now.to < now.from || now.bounces != path.bounces) now = {degrees, degrees, path.bounces};
        now.to = degrees;
        const bool isShorter = now.bounces < best.bounces;
        const bool isWider = now.bounces == best.bounces && now.to - now.from > best.to - best.from;
        if (best.to < best.from || isShorter || isWider) best = now;
    }
    if (best.to < best.from) Fail("no shot reaches cell {}", cell);
    // The middle may lie between two samples, where a ray can slip through a crack to another cell.
    const float middle = (best.from + best.to) / 2;
    return DrawLine::Instance->Trace(Toward(middle)).target == cell ? middle : middle - step / 2;
}

void SendFinger(InputEvent::Kind kind, Point position) {
    SendInput({kind, 0, ScreenFromWorld(position), {}});
    StepFrame();
}

Point AimAt(int cell) {
    if (GameTypeMgr::Instance().GameState() != GameState::Playing) Fail("no level is being played");
    const Point finger = BornBoxCtrl::Instance->LaunchBallPos() + Toward(FindAngle(cell)) * AimLength;
    const Touch* touch = GameInput().First();
    SendFinger(touch && touch->IsDown() ? InputEvent::Move : InputEvent::Press, finger);
    StepFrame();
    return finger;
}

void ShootAt(int cell) {
    const int before = BornBoxMgr::Instance().GetRemainNum();
    const Point from = BornBoxCtrl::Instance->LaunchBallPos(), way = AimAt(cell) - from;
    Course::Shot shot = {cell, std::atan2(way.x, way.y), GameTypeMgr::Instance().GameModel().BallSkill()};
    shot.wiped = DrawLine::Instance->WipedColor();
    if (shot.skill == SkillType::LineLaser) StartWipeLineSkill(from, way, LaserLength, shot.burnt);
    if (LastCourse.shots.empty() && Cache.IsMagicBoxRainBall) LastCourse.winStreak = Cache.WinStreakNum;
    SendFinger(InputEvent::Release, from + way);
    if (BornBoxMgr::Instance().GetRemainNum() == before) Fail("the launcher doesn't shoot at cell {}", cell);
    if (const std::string reason = StepUntil(WhyBusy, RoundSeconds); !reason.empty()) Fail("{}", reason);
    const bool isOver = GameTypeMgr::Instance().GameState() != GameState::Playing;  // then the balls are falling
    if (!isOver) shot.left = HeadlessGame::Text();
    if (RotateCenterCtrl::Instance) shot.turns = RotateCenterCtrl::Instance->Turns();
    LastCourse.shots.push_back(std::move(shot));
}

void Shoot(Arguments& arguments) {
    ShootAt(int(arguments.Number()));
}

// Shoots at the largest reachable group until the level is over.
void PlayShots(Arguments& arguments) {
    for (int shots = int(arguments.Number(1000)); shots > 0; shots--) {
        if (GameTypeMgr::Instance().GameState() != GameState::Playing) return;
        int best = -1;
        for (float degrees = -59; degrees < 60; degrees += 1) {
            const AimPath path = DrawLine::Instance->Trace(Toward(degrees));
            const int cell = BallFlyCtrl::CanStart(path) ? path.target : -1;
            if (cell >= 0 && (best < 0 || SizeOfGroupAt(cell) > SizeOfGroupAt(best))) best = cell;
        }
        if (best < 0) Fail("no cell can be reached");
        ShootAt(best);
    }
}

std::string Outcome(const std::string& left) {
    return left.empty() ? "ended the level" : "left\n" + left;
}

void OpenTreatTin(GameBase& board, int winStreak) {
    const int streak = std::min(winStreak, UserModule::MaxWinStreak);
    board.WinStreakRandomReplace(board.GetReplaceListRandom(MagicBox::Replacements[streak]));
    if (streak == UserModule::MaxWinStreak) BornBoxMgr::Instance().AddBallByQueueSize(MagicBox::MoreBalls);
}

HeadlessShot Aimed(GameBase& board, const Course::Shot& shot) {
    if (shot.skill != SkillType::None && !board.AddPropSkill(shot.skill)) board.AddBallSkillState(shot.skill);
    if (shot.skill == SkillType::LineLaser) return {.crossed = shot.burnt, .turns = shot.turns};
    Aim aim(board);
    const bool isCut = aim.Trace(shot.angle).balloon.has_value();
    return {shot.cell, aim.Crossed(shot.cell, shot.angle), isCut, shot.wiped, shot.turns};
}

// Replays the same shots in the headless game, which must produce the same boards.
void Replay(Arguments&) {
    if (LastCourse.shots.empty()) Fail("no level has been played");
    if (Cache.IsGameScene()) Fail("leave the level first: the replay uses its board");
    SetHost(nullptr);  // the player has paid for the skills already
    BoardRandom() = LastCourse.random;
    HeadlessGame game(*LastCourse.level);
    OpenTreatTin(game.Board(), LastCourse.winStreak);
    for (size_t i = 0; i < LastCourse.shots.size(); i++) {
        const Course::Shot& shot = LastCourse.shots[i];
        if (!game.Shoot(Aimed(game.Board(), shot))) Fail("shot {} is impossible in the headless game", i + 1);
        if (game.IsOver() ? shot.left.empty() : game.Text() == shot.left) continue;
        Fail("shot {} into cell {} {}\nbut the headless game {}", i + 1, shot.cell, Outcome(shot.left),
             Outcome(game.IsOver() ? "" : game.Text()));
    }
}

void KeepAim(Arguments& arguments) {
    if (!arguments.IsEmpty()) {
        AimAt(int(arguments.Number()));
        return;
    }
    const Point below = BornBoxCtrl::Instance->LaunchBallPos() - Toward(0) * AimLength;
    SendFinger(InputEvent::Move, below);
    SendFinger(InputEvent::Release, below);
}

void FillEnergy(Arguments& arguments) {
    const std::string name = arguments.Word();
    constexpr std::string_view colors[] = {"red", "orange", "blue", "green"};
    const auto color = std::ranges::find(colors, name);
    if (color == std::end(colors)) Fail("there is no colour {}", name);
    if (!MainGame::Instance) Fail("no level is being played");
    MainGame::Instance->BottomGameTf()->Get<BottomGameCtrl>()->FillEnergy(EColorType(color - std::begin(colors) + 1));
}

const DriveCommand BoardCommands[] = {
    {"board", "", [](Arguments&) { std::cout << HeadlessGame::Text(); }},
    {"aim", "[CELL]", KeepAim},  // holds the aim; without a cell, cancels it
    {"shoot", "CELL", Shoot},
    {"fire", "CELL", [](Arguments& arguments) { SendFinger(InputEvent::Release, AimAt(int(arguments.Number()))); }},
    {"energy", "COLOUR", FillEnergy},
    {"play", "[SHOTS]", PlayShots},
    {"replay", "", Replay},
};

}  // namespace

size_t SizeOfGroupAt(int cell) {
    const GameBase& board = GameTypeMgr::Instance().GameModel();
    std::vector<int> group = {cell};
    for (size_t i = 0; i < group.size(); i++) {
        for (const int next : ConvertCoord::Neighbors(group[i])) {
            const BallBase* ball = board.GetBallBaseByIndex(next);
            const bool fits = ball && ball->ColorType() == BornBoxMgr::Instance().GetFirstBabyColor();
            if (fits && std::ranges::find(group, next) == group.end()) group.push_back(next);
        }
    }
    return group.size();
}
