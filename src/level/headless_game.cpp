#include "level/headless_game.h"

#include <fmt/core.h>

#include "board/board_text.h"
#include "board/convert_coord.h"
#include "core/event_bus.h"
#include "shooting/born_box_mgr.h"

namespace {

// Those beside the cell that is aimed at.
std::vector<int> HelmetsAround(const GameBase& board, int target) {
    std::vector<int> balls;
    for (int index : ConvertCoord::Neighbors(target)) {
        const BallBase* ball = board.GetBallBaseByIndex(index);
        if (ball && ball->HasElementByType(BubbleType::Hemlet)) balls.push_back(ball->Id());
    }
    return balls;
}

void OpenHelmets(const GameBase& board, const std::vector<int>& balls, bool open) {
    for (int id : balls) {
        const BallBase* ball = board.GetBallBaseByBallId(id);
        ElementBase* helmet = ball ? ball->GetElement(BubbleType::Hemlet) : nullptr;
        if (helmet) helmet->SetOpenStatus(open);
    }
}

}  // namespace

HeadlessGame::HeadlessGame(const LevelConf& level) {
    GameTypeMgr& game = GameTypeMgr::Instance();
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &HeadlessGame::OnRoundEnd});
    EnumEvent::Register(EventDefine::GameInitiative, {this, &HeadlessGame::OnInitiative});
    game.SetGameModel(level).EndRoundEvent = {this, &HeadlessGame::OnModeRoundEnd};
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

bool HeadlessGame::Shoot(int target, const std::vector<int>& crossed) {
    GameBase& board = Board();
    BornBoxMgr& launcher = BornBoxMgr::Instance();
    if (IsOver() || !launcher.GetFirstBabyBall() || !board.IsFree(target)) return false;
    const std::vector<int> helmets = HelmetsAround(board, target);
    OpenHelmets(board, helmets, true);
    GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
    board.ConsumeSkillItem();
    EnumEvent::Dispatch(EventDefine::GameCleanSkill);
    launcher.BallFly();
    board.BallStartFly();
    launcher.NewOneBabyBall();
    if (IsContainSkill(board.BallSkill(), SkillType::LineLaser)) {
        launcher.DequeueBaby();
        board.AddWipeBallByRay(crossed);
        PlaySmallRounds();
    } else {
        for (int index : crossed) board.IsRemoveEmptyBall(index);
        LandShot(target);
    }
    OpenHelmets(board, helmets, false);
    return true;
}

void HeadlessGame::LandShot(int target) {
    GameBase& board = Board();
    BornBoxMgr& launcher = BornBoxMgr::Instance();
    if (target < 0) {
        board.CalculateDropOutBall();
        board.FlyBallTouchBottom();
        PlayInitiative();
        return;
    }
    BallBase* hole = board.BallSkill() == SkillType::None ? board.FindBreakCrashBall(target) : nullptr;
    if (hole) {
        launcher.DequeueBaby();
        if (hole->AbsorbOne()) board.StayOverToWipe();
    } else {
        board.AddBallDicByFlyBall(target, launcher.DequeueBaby());
        board.BallFlyTouch();
    }
    PlaySmallRounds();
}

void HeadlessGame::PlaySmallRounds() {
    GameBase& board = Board();
    while (!_acting) {
        BornBoxMgr::Instance().PayWiped();
        board.CalculateDropOutBall();
        board.IsBossHurt();
        EnumEvent::Dispatch(EventDefine::GameSmallRoundDrop);
        board.DelayWipeInfo();
        EnumEvent::Dispatch(EventDefine::GameSmallRoundEnd);
        if (!board.FairyRoundBegin()) board.CheckEnterInitia();
    }
    PlayInitiative();
}

void HeadlessGame::PlayStandby() {
    if (Board().EndStandby()) Board().LandStandby();
}

void HeadlessGame::PlayInitiative() {
    GameBase& board = Board();
    _acting = false;
    board.CalculateDropOutBall();  // a turned or changed ball may hold nothing any more
    PlayStandby();
    board.ResortScreenColor();
    board.GameClockBallInitiative();
    board.GameRoundEnd();
}

void HeadlessGame::OnModeRoundEnd(GameBase::Continuation goOn) {
    Board().SettleRound([this] { PlayStandby(); });
    goOn();
}

void HeadlessGame::OnRoundEnd() {
    Board().InitRoundData();
    Board().ElemInfoDic.clear();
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
    const GameBase& board = GameTypeMgr::Instance().GameModel();
    const BornBoxMgr& launcher = BornBoxMgr::Instance();
    std::string balls;
    for (int i = 0; i < launcher.BabyNum(); i++) balls += "?robg"[int(launcher.GetBabyColor(i))];
    return BoardText(board) + fmt::format("launcher {}  left {}  progress {}/{}\n", balls, launcher.GetRemainNum(),
                                          board.GetCurProgress(), board.GetMaxProgress());
}
