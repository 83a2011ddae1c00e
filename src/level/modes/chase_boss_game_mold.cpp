#include "level/modes/chase_boss_game_mold.h"

#include <algorithm>

#include "board/board_hosts.h"
#include "board/grid/convert_coord.h"
#include "engine/base/random.h"
#include "foundation/tables/game_modes.h"

namespace {

const GameMold<ChaseBossGameMold> ChaseBossMode(GameType::ChaseBoss);

constexpr int LeastRows = 6;                // rows kept on the board below the boss
constexpr int JumpLeast = 5, JumpMost = 6;  // rows
constexpr int MostSearchRows = 30;          // extra rows to search if the jump range has no cell for the boss
constexpr int StartRows = 5;                // it stands at most this far above the lowest ball
constexpr int Throws = 3;
constexpr int FirstElement = 1000;  // ids from here on are elements
constexpr int DefaultThrow = 11, DefaultHp = 5;

int Any(const std::vector<int>& of) {
    return of[size_t(BoardRandom().Below(int(of.size())))];
}

// The bear doesn't fit beside the walls.
bool IsClearOfWalls(const MeshPoint& cell) {
    return cell.col >= 1 && cell.col <= (cell.row % 2 ? 8 : 9);
}

}  // namespace

void ChaseBossGameMold::InitBallsDic() {
    _maxProgress = _curHp = Level().BossHp > 0 ? Level().BossHp : DefaultHp;
    CalculateBossPos();
    AddNeighborBall(true);
    GameBase::InitBallsDic();
}

void ChaseBossGameMold::CalculateBossPos() {
    _isChgPos = true;
    if (Host().IsHaveGuide() && GetBallBaseByIndex(GuideCell)) {
        _bossPos = GuideCell;
        return;
    }
    std::vector<int> cells;
    const int row = std::max(ConvertCoord::Row(GetMaxDicIndex()) - StartRows, 0);
    EachBall(ConvertCoord::GetOffsetCoord(0, row), GetMaxDicIndex(), [&](const BallBase& ball) {
        const bool fits = IsClearOfWalls(ConvertCoord::OffsetToMeshPoint(ball.Index()));
        if (fits && StandingCell(ball.Index()) != _bossPos) cells.push_back(ball.Index());
        return false;
    });
    if (cells.empty()) {
        _bossPos = -1;
    } else {
        SetBossPos(Any(cells));
    }
}

// The boss doesn't fit into the top row, and stands below it instead.
int ChaseBossGameMold::StandingCell(int index) {
    const auto [col, row] = ConvertCoord::OffsetToMeshPoint(index);
    return row > 0 ? index : ConvertCoord::GetOffsetCoord(std::min(col, 8), 1);
}

void ChaseBossGameMold::SetBossPos(int index) {
    _bossPos = StandingCell(index);
    if (_bossPos != index) _isChgPos = false;
}

void ChaseBossGameMold::AddNeighborBall(bool fill) {
    if (_curHp < 1 || _bossPos < 0) return;
    _harmBall.clear();
    _harmBallId.clear();
    std::vector<Hex> cells;
    const Hex boss = ConvertCoord::QoffsetToHex(_bossPos);
    boss.GetHexRing(1, cells);
    cells.push_back(boss);
    for (const Hex& cell : cells) {
        const int index = ConvertCoord::HexToOffset(cell);
        if (fill && index >= 0 && !GetBallBaseByIndex(index)) {
            BossAddNewBall(index, CreateNewBallData(PlainBallId(RandomExistColor())));
        }
        _harmBall.push_back(index);
        if (const BallBase* ball = GetBallBaseByIndex(index)) _harmBallId.push_back(ball->Id());
    }
}

bool ChaseBossGameMold::IsBossHarmBall(int index) const {
    return std::find(_harmBall.begin(), _harmBall.end(), index) != _harmBall.end();
}

bool ChaseBossGameMold::IsBossHurt() {
    _hurt = _hurt || std::any_of(_harmBallId.begin(), _harmBallId.end(), [&](int id) {
                const BallBase* ball = GetBallBaseByBallId(id);
                return !ball || ball->IsWiped() || IsInStandby(id);
            });
    return _hurt;
}

void ChaseBossGameMold::SmallRoundBallDrop(const Show& show) {
    GameBase::SmallRoundBallDrop(show);
    IsBossHurt();  // latch it now: a carried-off ball has landed again by the end of the round
}

void ChaseBossGameMold::RoundEndAction() {
    GameBase::RoundEndAction();
    _replaceList.clear();
    _act = Act::Stays;
    if (IsBossHurt()) {
        _act = Act::Flees;
        _skillCd = 0;
        if (_curHp > 0) {
            _curHp--;
            Statistics.BassProgress = true;
        }
        if (_curHp > 0) ChangeBossPos();
        UpdateProgress();
    } else if (++_skillCd >= RoundsToSkill) {
        _skillCd = 0;
        _act = _bossPos < 0 ? Act::Appears : Act::Tosses;
        UseBossSkill();
        CalculateBossPos();
    }
    _hurt = false;
    _isJumping = _act == Act::Flees || _act == Act::Tosses;
    if (!_isJumping) AddNeighborBall(false);
}

void ChaseBossGameMold::ChangeBossPos() {
    _isChgPos = true;
    std::vector<int> cells;
    const int row = std::min(ConvertCoord::Row(GetMaxDicIndex()), ConvertCoord::Row(std::max(_bossPos, 0)));
    const int top = GetBossPosRandList(row, cells);
    SetOverDropBall(std::max(top + LeastRows, ScreenRow));
    if (cells.empty()) {
        _curHp = 0;
    } else {
        SetBossPos(Any(cells));
    }
}

// Collects the candidate cells and returns the highest row searched.
int ChaseBossGameMold::GetBossPosRandList(int oldRow, std::vector<int>& cells) const {
    const int first = std::max(oldRow - JumpMost, 0), last = std::max(oldRow - JumpLeast, 0);
    for (int row = first; row <= last; row++) AddPosRandList(row, cells);
    if (first < 2 || !cells.empty()) return first;
    for (int row = first - 1; row >= 1; row--) {
        AddPosRandList(row, cells);
        if (!cells.empty() || first - row >= MostSearchRows) return row;
    }
    return 1;
}

void ChaseBossGameMold::AddPosRandList(int row, std::vector<int>& cells) const {
    EachBall(ConvertCoord::GetOffsetCoord(0, row), ConvertCoord::GetColMaxOffset(row), [&](const BallBase& ball) {
        const bool fits = row < 2 || IsClearOfWalls(ConvertCoord::OffsetToMeshPoint(ball.Index()));
        if (fits && ball.Index() != _bossPos) cells.push_back(ball.Index());
        return false;
    });
}

bool ChaseBossGameMold::IsChgBossJumpEndPos() {
    if (!_isChgPos || !IsWapeBallByIndex(_bossPos)) return false;
    CalculateBossPos();
    if (_bossPos < 0) {
        _curHp = 0;
        UpdateProgress();
    }
    return true;
}

void ChaseBossGameMold::FlyEndAction() {
    if (IsChgBossJumpEndPos()) return;
    AddNeighborBall(true);
    _isJumping = false;
}

void ChaseBossGameMold::UseBossSkill() {
    std::vector<int> things = Level().BossBalls;
    if (things.empty()) things = {DefaultThrow};
    const std::vector<int> cells = GetReplaceList();
    for (size_t i = 0; i < cells.size() && i < Throws; i++) SetBossSkill(Any(things), cells[i]);
    Statistics.BossUseSkill = true;
}

std::vector<int> ChaseBossGameMold::GetReplaceList() const {
    std::vector<int> cells;
    for (int index : GetScreenAllBallList()) {
        const BallBase& ball = *GetBallBaseByIndex(index);
        const bool plain = ball.BubbleType() == BubbleType::Rezoru ||
                           (ball.BubbleType() == BubbleType::InfectBall && ball.ColorType() != EColorType::None);
        if (plain && !ball.HasElement() && !IsBossHarmBall(index)) cells.push_back(index);
    }
    for (size_t i = 0; i < Throws && i + 1 < cells.size(); i++) {
        std::swap(cells[i], cells[size_t(BoardRandom().Between(int(i), int(cells.size())))]);
    }
    return cells;
}

void ChaseBossGameMold::SetBossSkill(int id, int index) {
    if (id < FirstElement) {
        ReplaceBallsDic(index, CreateNewBallData(id));
    } else {
        BallBase* ball = GetBallBaseByIndex(index);
        auto element = CreateElementData(id);
        if (!ball || !element || !ball->AddElementList(std::move(element))) return;
        ListBall(*ball);  // the element may act at the end of every round
    }
    _replaceList.insert({index, id});
}
