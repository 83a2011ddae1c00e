#include "level/headless_game.h"

#include <fmt/core.h>

#include "balls/elements.h"
#include "board/board_text.h"
#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "core/event_bus.h"
#include "level/modes/rotate_map_game_mold.h"
#include "shooting/born_box_mgr.h"

namespace {

HemletElement* HelmetOf(const BallBase* ball) {
    return ball ? ball->GetElement<HemletElement>() : nullptr;
}

void ShowNothing() {}

}  // namespace

HeadlessGame::HeadlessGame(const LevelConf& level) {
    GameTypeMgr& game = GameTypeMgr::Instance();
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &HeadlessGame::OnRoundEnd});
    EnumEvent::Register(EventDefine::GameInitiative, {this, &HeadlessGame::OnInitiative});
    game.SetGameType(level).EndRoundEvent = {this, &HeadlessGame::OnModeRoundEnd};
    game.SetGameState(GameState::Starting);
    Board().InitAllBallData();
    BornBoxMgr::Instance().Init();
    EnumEvent::Dispatch(EventDefine::BornFirstBallChg);
    game.SetGameState(GameState::Playing);
    EnumEvent::Dispatch(EventDefine::GameStart);
}

HeadlessGame::~HeadlessGame() {
    EnumEvent::UnRegister(EventDefine::GameRoundEnd, {this, &HeadlessGame::OnRoundEnd});
    EnumEvent::UnRegister(EventDefine::GameInitiative, {this, &HeadlessGame::OnInitiative});
}

bool HeadlessGame::Shoot(const HeadlessShot& shot) {
    GameBase& board = Board();
    BornBoxMgr& launcher = BornBoxMgr::Instance();
    if (IsOver() || !launcher.GetFirstBabyBall() || !board.IsFree(shot.target)) return false;
    _turns = shot.turns;
    OpenHelmets(shot);
    board.ReleaseShot();
    launcher.BallFly();
    if (IsContainSkill(board.BallSkill(), SkillType::LineLaser)) {
        board.AddWipeBallByRay(shot.crossed);
        launcher.DequeueBaby();
        launcher.NewOneBabyBall();
    } else {
        board.BallStartFly();
        launcher.NewOneBabyBall();
        for (int index : shot.crossed) board.IsRemoveEmptyBall(index);
        LandShot(shot);
    }
    PlaySmallRounds();
    PlayInitiative();
    _turns = {};
    return true;
}

// Mirrors what aiming does in the scene.
void HeadlessGame::OpenHelmets(const HeadlessShot& shot) {
    if (!Board().IsAimShown(shot.target, shot.isCut)) return;
    for (int index : ConvertCoord::Neighbors(shot.target)) {
        HemletElement* helmet = HelmetOf(Board().GetBallBaseByIndex(index));
        if (!helmet) continue;
        helmet->SetOpenStatus(true);
        _openHelmets.push_back(helmet->MountBall()->Id());
    }
}

void HeadlessGame::CloseHelmets() {
    for (int id : _openHelmets) {
        if (HemletElement* helmet = HelmetOf(Board().GetBallBaseByBallId(id))) helmet->SetOpenStatus(false);
    }
    _openHelmets.clear();
}

void HeadlessGame::LandShot(const HeadlessShot& shot) {
    GameBase& board = Board();
    BornBoxMgr& launcher = BornBoxMgr::Instance();
    if (shot.target < 0) {
        board.SmallRoundBallDrop(ShowNothing);
        board.FlyBallTouchBottom();
    } else if (BallBase* hole = board.FindBreakCrashBall(shot.target)) {
        launcher.DequeueBaby();
        if (dynamic_cast<AbsorbsShots&>(*hole).AbsorbOne()) board.StayOverToWipe();
    } else {
        board.AddBallDicByFlyBall(shot.target, launcher.DequeueBaby(), shot.wiped);
        board.BallFlyTouch();
    }
}

void HeadlessGame::PlaySmallRounds() {
    while (!_acting) {
        TurnFlower();
        Board().SmallRoundBallDrop(ShowNothing);
        TurnFlower();
        Board().SmallRoundEnd();
    }
}

void HeadlessGame::PlayInitiative() {
    GameBase& board = Board();
    _acting = false;
    CloseHelmets();
    TurnFlower();
    board.InitiativeDrop(ShowNothing);
    TurnFlower();
    if (board.EndStandby()) {
        TurnFlower();
        board.UpdateLanding();
        TurnFlower();
    }
    board.FinishRound();
    TurnFlower();
}

void HeadlessGame::TurnFlower() {
    for (; !_turns.empty() && _turns.front().roundStep <= Board().RoundStep(); _turns = _turns.subspan(1)) {
        dynamic_cast<RotateMapGameMold&>(Board()).TurnTo(_turns.front().degrees);
    }
}

void HeadlessGame::OnModeRoundEnd(GameBase::Continuation goOn) {
    while (Board().IsFlying()) Board().FlyEndAction();
    if (Board().EndStandby()) Board().UpdateLanding();
    goOn();
}

void HeadlessGame::OnRoundEnd() {
    BornBoxMgr::Instance().CheckResetBall();
}

HeadlessGame::Moment HeadlessGame::Save() {
    return {Board().Copy(), BornBoxMgr::Instance(), GameTypeMgr::Instance().GameState(), BoardRandom()};
}

void HeadlessGame::Load(const Moment& moment) {
    GameTypeMgr::Instance().SwapGameModel(moment.board->Copy());
    BornBoxMgr::Instance() = moment.launcher;
    GameTypeMgr::Instance().SetGameState(moment.state);
    BoardRandom() = moment.random;
}

std::string HeadlessGame::Text() {
    const GameBase& board = Model();
    const BornBoxMgr& launcher = BornBoxMgr::Instance();
    std::string balls;
    for (int i = 0; i < launcher.BabyNum(); i++) balls += "?robg"[int(launcher.GetBabyColor(i))];
    return BoardText(board) + fmt::format("launcher {}  left {}  progress {}/{}\n", balls, launcher.GetRemainNum(),
                                          board.GetCurProgress(), board.GetMaxProgress());
}
