#include "level/modes/rotate_map_game_mold.h"

#include <cmath>
#include <numeric>

#include "board/board_hosts.h"
#include "board/grid/flower_layout.h"
#include "board/neighbours.h"
#include "engine/base/log.h"
#include "foundation/tables/game_modes.h"

namespace {

const GameMold<RotateMapGameMold> RotateMapMode(GameType::RotateMap);

using namespace FlowerLayout;

constexpr int FileColumns = 11;  // level files lay out every board with 11 columns
constexpr int FileCells = 68;    // from a flower's middle to the end of its balls
// Distance from the flower's centre at which a ball touches the wall.
constexpr float SideWall = 4.96f, TopWall = 6.44f;

}  // namespace

void RotateMapGameMold::InitAllBallData() {
    std::vector<int> flowers;
    for (const BubbleConf& cell : Level().ChessList) {
        if (!cell.Ids.empty() && cell.Ids[0] == FlowerId) flowers.push_back(cell.Index);
    }
    if (flowers.empty()) {
        LogError("None Flower in RotateMap");
        return;
    }
    size_t flower = 0;
    _cacheBalls.resize(flowers.size());
    for (const BubbleConf& cell : Level().ChessList) {
        if (cell.Ids.empty() || cell.Ids[0] == int(BubbleType::GuideIndex)) continue;
        if (cell.Index >= flowers[flower] + FileCells && ++flower == flowers.size()) break;
        const MeshPoint middle = ConvertCoord::OffsetToMeshPoint(flowers[flower], FileColumns);
        const MeshPoint from = ConvertCoord::OffsetToMeshPoint(cell.Index, FileColumns);
        const MeshPoint to = MiddlePoint(int(flower));
        const int index = ConvertCoord::GetOffsetCoord(to.col + from.col - middle.col, to.row + from.row - middle.row);
        if (index < 0 || FlowerOf(index) != int(flower)) {
            LogError("level {}: cell {} lies outside its flower", Level().Id, cell.Index);
            continue;
        }
        AddCacheBalls(flower, index, CreateNewBallData(cell.Ids));  // gifts ignore the level's pools here
    }
    InitBallsDic();
}

void RotateMapGameMold::AddCacheBalls(size_t flower, int index, BallBase& ball) {
    PlaceLevelBall(index, ball);
    _cacheBalls[flower].push_back(ball.Id());
}

void RotateMapGameMold::InitBallsDic() {
    _maxProgress = int(_cacheBalls.size());
    InitRotateData();
    SetCurProgress();
    GameBase::InitBallsDic();
}

void RotateMapGameMold::InitRotateData() {
    _curProgress = 0;
    AddRotateData();
}

void RotateMapGameMold::AddRotateData() {
    if (_curProgress >= _maxProgress) return;
    _angle = 0;
    for (int id : _cacheBalls[size_t(_curProgress)]) {
        BallBase& ball = *GetMadeBall(id);
        AddBallsDic(ball.Index(), ball);
    }
    InitWeightsDic();
}

int RotateMapGameMold::GetRotateBallIndex() const {
    return _curProgress < _maxProgress ? MiddleOf(_curProgress) : -1;
}

int RotateMapGameMold::GetMinIndexInCurProgress() const {
    return FirstCellOf(_curProgress);
}

int RotateMapGameMold::GetCurPhase() const {
    return std::accumulate(_petalState.begin(), _petalState.end(), 0);
}

void RotateMapGameMold::SetCurProgress() {
    while (_curProgress < _maxProgress) {
        const std::array<int, 6> petals = ConvertCoord::Neighbors(GetRotateBallIndex());
        for (size_t direction = 0; direction < 6; direction++) {
            _petalState[direction] = GetBallBaseByIndex(petals[direction]) != nullptr;
        }
        if (GetCurPhase() > 0) return;
        _curProgress++;
        Statistics.AddProgress = true;
        if (_curProgress == _maxProgress) return;
        CleanBallDic();
        AddRotateData();
    }
}

void RotateMapGameMold::CleanBallDic() {
    EachBall(0, GetMaxDicIndex(), [&](BallBase& ball) {
        DicRemoveBall(ball.Id());
        return false;
    });
}

void RotateMapGameMold::UpdateProgress() {
    SetCurProgress();
    GameBase::UpdateProgress();
}

void RotateMapGameMold::RoundEndAction() {
    GameBase::RoundEndAction();
    WipeLimitBall();
    UpdateProgress();
}

// One ball a round: first along the upper and lower border, then down the sides.
void RotateMapGameMold::WipeLimitBall() {
    const int middle = GetRotateBallIndex();
    if (middle < 0) return;
    const int top = ConvertCoord::Row(middle) - Reach, bottom = top + 2 * Reach;
    for (int col = 0; col < ConvertCoord::Columns(); col++) {
        for (int row : {top, bottom}) {
            if (IsWipeTouchBorder(ConvertCoord::GetOffsetCoord(col, row))) return;
        }
    }
    for (int row = top; row <= bottom; row++) {
        for (int index : {ConvertCoord::GetOffsetCoord(0, row), ConvertCoord::GetColMaxOffset(row)}) {
            if (IsWipeTouchBorder(index)) return;
        }
    }
}

bool RotateMapGameMold::IsWipeTouchBorder(int index) {
    BallBase* ball = GetBallBaseByIndex(index);
    if (ball) WipeTouchBorderBall(*ball);
    return ball != nullptr;
}

void RotateMapGameMold::WipeTouchBorderBall(BallBase& ball) {
    DicRemoveBall(ball.Id());
    Neighbours::launcher().PayFor(ball);
    TouchBorderWipeBall(ball);
    DispatchEnergyUpdate();
}

const std::vector<EColorType>& RotateMapGameMold::GetTotolColors() const {
    const auto& colors = Level().RotateColor;
    return size_t(_curProgress) < colors.size() ? colors[size_t(_curProgress)].ColorTypes : Level().TotolColors;
}

void RotateMapGameMold::TurnTo(float degrees) {
    _angle = std::fmod(degrees, 360.0f);
    if (_angle < 0) _angle += 360;
    if (CheckIsWin()) return;
    const Matrix turn = TransformMatrix({}, _angle);
    EachBall(GetMinIndexInCurProgress(), GetMaxDicIndex(), [&](BallBase& ball) {
        const Point at = TransformDirection(turn, FromMiddle(ball.Index()));
        if (std::abs(at.x) > SideWall || at.y > TopWall) WipeTouchBorderBall(ball);
        return false;
    });
}

void RotateMapGameMold::TurnBy(float degrees) {
    constexpr float LargestStep = 8;
    const float from = _angle;
    const int steps = int(std::abs(degrees) / LargestStep) + 1;
    for (int step = 1; step <= steps; step++) TurnTo(from + degrees * float(step) / float(steps));
}
