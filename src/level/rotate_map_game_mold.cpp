#include "level/rotate_map_game_mold.h"

#include <cmath>

#include "board/convert_coord.h"
#include "engine/base/log.h"

namespace {

const GameMold<RotateMapGameMold> mold(GameType::RotateMap);

constexpr int FlowerId = 28;
constexpr int FileColumns = 11;  // level files lay out every board with 11 columns
constexpr int FileCells = 68;    // from a flower's middle to the end of its balls
constexpr int MiddleColumn = 8, MiddleRow = 8, RowsPerFlower = 18;
constexpr int Reach = 8;  // rows from the middle to the border

int MiddleOf(size_t flower) {
    return ConvertCoord::GetOffsetCoord(MiddleColumn, MiddleRow + RowsPerFlower * int(flower));
}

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
        if (cell.Ids.empty()) continue;
        if (cell.Index >= flowers[flower] + FileCells && ++flower == flowers.size()) break;
        const MeshPoint middle = ConvertCoord::OffsetToMeshPoint(flowers[flower], FileColumns);
        const MeshPoint from = ConvertCoord::OffsetToMeshPoint(cell.Index, FileColumns);
        const MeshPoint to = ConvertCoord::OffsetToMeshPoint(MiddleOf(flower));
        const int index = ConvertCoord::GetOffsetCoord(to.col + from.col - middle.col, to.row + from.row - middle.row);
        if (index < 0) {
            LogError("level {}: cell {} lies outside its flower", Level().Id, cell.Index);
            continue;
        }
        BallBase& ball = CreateNewBallData(cell.Ids, cell.Index);
        PlaceLevelBall(index, ball);
        _cacheBalls[flower].push_back(ball.Id());
    }
    InitBallsDic();
}

void RotateMapGameMold::InitBallsDic() {
    _rotateList.clear();
    for (size_t flower = 0; flower < _cacheBalls.size(); flower++) _rotateList.push_back(MiddleOf(flower));
    _maxProgress = int(_rotateList.size());
    _curProgress = 0;
    AddRotateData();
    SetCurProgress();
    GameBase::InitBallsDic();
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
    return size_t(_curProgress) < _rotateList.size() ? _rotateList[size_t(_curProgress)] : -1;
}

int RotateMapGameMold::GetMinIndexInCurProgress() const {
    return GetRotateBallIndex() - (_curProgress % 2 ? 156 : 140);
}

void RotateMapGameMold::SetCurProgress() {
    while (_curProgress < _maxProgress) {
        bool any = false;
        const std::array<int, 6> petals = ConvertCoord::Neighbors(GetRotateBallIndex());
        for (size_t direction = 0; direction < 6; direction++) {
            _petalState[direction] = GetBallBaseByIndex(petals[direction]) != nullptr;
            any |= _petalState[direction] != 0;
        }
        if (any) return;
        _curProgress++;
        Statistics.AddProgress = true;
        if (_curProgress == _maxProgress) return;
        EachBall(0, GetMaxDicIndex(), [&](BallBase& ball) {
            DicRemoveBall(ball.Id());
            return false;
        });
        AddRotateData();
    }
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
    const BallBase* ball = GetBallBaseByIndex(index);
    if (!ball) return false;
    DicRemoveBall(ball->Id());
    TouchBorderWipeBall(index);
    DispatchEnergyUpdate();
    return true;
}

const std::vector<EColorType>& RotateMapGameMold::GetTotolColors() const {
    const auto& colors = Level().RotateColor;
    return size_t(_curProgress) < colors.size() ? colors[size_t(_curProgress)].ColorTypes : Level().TotolColors;
}

void RotateMapGameMold::SetRotateMapAngle(float degrees) {
    _angle = std::fmod(degrees, 360.0f);
    if (_angle < 0) _angle += 360;
}

void RotateMapGameMold::TouchWalls() {
    constexpr float Side = 4.96f, Top = 6.44f;  // seen from the flower's middle
    const int middle = GetRotateBallIndex();
    if (middle < 0) return;
    const MeshPoint center = ConvertCoord::OffsetToMeshPoint(middle);
    const float turn = _angle * float(M_PI / 180);
    const OrderedSet<int> cells = OccupiedCells();
    for (const int index : cells) {
        const MeshPoint cell = ConvertCoord::OffsetToMeshPoint(index);
        const float shift = float(cell.row % 2 - center.row % 2) * ConvertCoord::Radius;
        const float x = float(cell.col - center.col) * 2 * ConvertCoord::Radius + shift;
        const float y = float(center.row - cell.row) * ConvertCoord::RowHeight;
        const bool isBeyond =
            std::abs(x * std::cos(turn) - y * std::sin(turn)) > Side || x * std::sin(turn) + y * std::cos(turn) > Top;
        if (isBeyond) IsWipeTouchBorder(index);
    }
}
