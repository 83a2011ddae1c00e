#include "board/board_state.h"

#include <algorithm>

#include "board/board_hosts.h"
#include "board/bubble_factory.h"
#include "board/grid/convert_coord.h"
#include "board/grid/flower_layout.h"
#include "board/model.h"
#include "board/neighbours.h"
#include "board/pieces/ball_kinds.h"
#include "board/roles.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {

// These kinds change colour all the time, so they don't count as colours on the board.
bool HasOwnColor(const BallBase& ball) {
    return ball.BubbleType() != BubbleType::RoundRandom && ball.BubbleType() != BubbleType::MirrorBall;
}

}  // namespace

BoardState::BoardState(const LevelConf& level) : _level(std::make_shared<const LevelConf>(level)) {
    ConvertCoord::SetColumns(level.gameMold == GameType::RotateMap ? FlowerLayout::Columns : 11);
    Neighbours::launcher().Clear();
}

// Making balls

void BoardState::InitAllBallData() {
    for (const BubbleConf& cell : Level().ChessList) {
        if (cell.Ids.empty()) continue;
        if (cell.Index < 0 || cell.Index > ConvertCoord::LastCell) {
            LogError("level {}: there is no cell {}", Level().Id, cell.Index);
            continue;
        }
        if (cell.Ids[0] == int(BubbleType::GuideIndex)) {
            AddGuideIndex(cell.Index);
            continue;
        }
        BallBase& ball = CreateNewBallData(cell.Ids, cell.Index);
        PlaceLevelBall(cell.Index, ball);
        AddBallsDic(cell.Index, ball);
    }
    InitBallsDic();
}

void BoardState::PlaceLevelBall(int index, BallBase& ball) {
    ball.SetBallOffset(index);  // must come first: a random ball picks its colour here
    AllBallNum += ball.BubbleType() == BubbleType::Rezoru;
    TomatoNum += ball.ConfigId() == PlainBallId(EColorType::Red);
}

BallBase& BoardState::CreateNewBallData(std::span<const int> ids, int index) {
    const BallConfMgr& registry = BallConfMgr::Instance();
    const BallConfig* config = registry.GetBallConfig(ids[0]);
    const bool gift = config && config->ClassType == BubbleType::GiftBall;
    if (gift) config = registry.GetBallConfig(Level().GiftBallRandom(index));
    std::unique_ptr<BallBase> made = config ? BallKinds::MakeBall(config->ClassType) : nullptr;
    if (!made) {
        config = registry.GetBallConfig(BallConfig::DefaultBall);
        made = BallKinds::MakeBall(BubbleType::StartRandom);
    }
    made->SetBallConfig(*config);
    BallBase& ball = Keep(std::move(made));
    for (int id : ids.subspan(1)) {
        if (auto element = CreateElementData(id)) ball.AddElementList(std::move(element));
    }
    if (gift) ball.AddElementList(CreateElementData(BallConfig::RandGiftElementId));
    return ball;
}

std::unique_ptr<ElementBase> BoardState::CreateElementData(int id) {
    const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id);
    if (!config) return nullptr;
    auto element = BallKinds::MakeElement(config->ClassType);
    element->SetElemConfig(*config);
    return element;
}

std::vector<int> BoardState::GetBallConfigIds(const BallBase& ball) {
    std::vector<int> ids{ball.ConfigId()};
    for (const auto& element : ball.ElementList()) ids.push_back(element->ElemId());
    return ids;
}

void BoardState::InitBallsDic() {
    InitWeightsDic();
    _curMaxOffset = GetMaxDicIndex();
    InitCurScreenBalls();
}

// Lookup sets

void BoardState::ListBall(BallBase& ball) {
    AddInitiaBalls(ball);
    AddMirrorBallDic(ball);
    AddRoundEndSkillBall(ball);
    AddBallColor(ball);
}

void BoardState::UnlistBall(BallBase& ball) {
    RemoveBallColor(ball, ball.ColorType());
    RemoveBallColor(ball, ball.ViceColor());
    RemoveInitiaBalls(ball);
    RemoveRoundEndSkillBall(ball.Id());
    RemoveMirrorBallDic(ball.Id());
}

void BoardState::AddInitiaBalls(const BallBase& ball) {
    if (ball.InitiaType() == InitiativeType::None) return;
    if (!_initiaBalls[size_t(ball.InitiaType())].insert(ball.Id()).second) {
        LogWarning("AddInitiativeBall fail id = {}", ball.Id());
    }
}

// From every set: an element mounted since may have changed the ball's type.
void BoardState::RemoveInitiaBalls(const BallBase& ball) {
    for (auto& balls : _initiaBalls) balls.erase(ball.Id());
}

void BoardState::AddRoundEndSkillBall(const BallBase& ball) {
    if (BubbleFactory::IsRoundEndBall(ball.BubbleType()) && !_roundEndSkillBalls.insert(ball.Id()).second) {
        LogWarning("AddRoundEndSkillBall fail {}", ball.Id());
    }
}

void BoardState::AddMirrorBallDic(const BallBase& ball) {
    if (ball.BubbleType() == BubbleType::MirrorBall) _mirrorBallDic.insert(ball.Id());
}

void BoardState::AddBallColor(BallBase& ball) {
    if (!HasOwnColor(ball)) return;
    AddColor(ball.Id(), ball.ColorType());
    AddColor(ball.Id(), ball.ViceColor());
}

void BoardState::RemoveBallColor(BallBase& ball, EColorType color) {
    if (!HasOwnColor(ball) || RemoveColor(ball.Id(), color)) return;
    LogError("RemoveBallColor no find color bid ={}   {}  {}    {}", ball.Id(), NameOf(color), GetSurplusColorNum(),
             Level().Id);
}

void BoardState::RecountSurplusColor() {
    ClearColors();
    for (int id = 0; id < MadeBallNum(); id++) {
        if (BallBase* ball = GetBallBaseByBallId(id)) AddBallColor(*ball);
    }
}

void BoardState::OnBallColorChange(const BallChangeColorParam& change) {
    BallBase* ball = GetBallBaseByIndex(change.Index);
    if (!ball || !HasOwnColor(*ball)) return;
    RemoveBallColor(*ball, change.OldColor);
    AddColor(ball->Id(), change.NewColor);
}

void BoardState::UpdateMirrorBallColor() {
    const EColorType color = Neighbours::launcher().GetFirstBabyColor();
    if (color == EColorType::None) return;
    for (int id : _mirrorBallDic) {
        if (auto* mirror = dynamic_cast<FollowsLauncher*>(GetBallBaseByBallId(id))) mirror->ChgBornColor(color);
    }
    InitCurScreenBalls();
}

bool BoardState::AddBallsDic(int index, BallBase& ball) {
    if (IsHaveBallInDic(index)) return false;
    EnterBall(ball);
    MapCell(index, ball.Id());
    ListBall(ball);
    return true;
}

void BoardState::BossAddNewBall(int index, BallBase& ball) {
    ball.SetBallOffset(index);
    if (AddBallsDic(index, ball)) NewBallEvent(ball);
}

void BoardState::ReplaceBallsDic(int index, BallBase& ball) {
    ball.SetBallOffset(index);
    BallBase* old = GetBallNoCacheByIndex(index);
    if (!old) {
        AddBallsDic(index, ball);
        return;
    }
    LeaveBall(*old);
    EnterBall(ball);
    MapCell(index, ball.Id());
    ball.ReplaceElements(old->TakeElements());
    UnlistBall(*old);
    ListBall(ball);
    old->RemoveGameDic();
}

void BoardState::ChgIndexMapId(int oldIndex, int id) {
    if (GetBallIdByIndex(oldIndex) == id) RemoveIndex(oldIndex);
    if (const BallBase* ball = GetBallBaseByBallId(id)) MapCell(ball->Index(), id);
}

void BoardState::AddBallIndex(const BallBase& ball) {
    if (IsHaveBallInIndex(ball.Index())) {
        LogError("AddBallIndex._IndexToIdDic: {} {}", ball.Index(), ball.Id());
        LogError("AddBallIndex._sortedIndex: {} {}", ball.Index(), ball.Id());
    } else {
        MapCell(ball.Index(), ball.Id());
    }
}

bool BoardState::IsWapeBallByIndex(int index) const {
    const int id = GetBallIdByIndex(index);
    return id < 0 || IsWapeBallById(id);
}

// What is on screen

bool BoardState::IsEmpty(int index) const {
    const BallBase* ball = GetBallBaseByIndex(index);
    return !ball || ball->BubbleState() != BubbleState::None;
}

bool BoardState::IsFree(int index) const {
    const BallBase* ball = GetBallBaseByIndex(index);
    return !ball || ball->IsLaunchTarget();
}

int BoardState::GetMaxBallIndex(bool ignoreShooter) const {
    if (OccupiedCells().empty()) return -1;
    const int shooter = ignoreShooter ? TriggerIndex() : -1;
    for (int index = GetMaxDicIndex(); index >= 0; index--) {
        const BallBase* ball = GetBallBaseByIndex(index);
        if (!ball || index == shooter) continue;
        if (ball->BubbleState() == BubbleState::None) return index;
        LogGame("Ig-> index={} state={}", index, int(ball->BubbleState()));
    }
    return GetMaxDicIndex();
}

int BoardState::GetMaxIndexIgnoreTriBall() const {
    for (int index = GetMaxDicIndex(); index > 0; index--) {
        const int id = GetBallIdByIndex(index);
        if (id >= 0 && index != TriggerIndex() && !IsDropBallById(id) && !IsWapeBallById(id)) return index;
    }
    return 0;
}

void BoardState::InitCurMinMaxIndex() {
    const int row = ConvertCoord::Row(std::max(GetMaxBallIndex(true), 0));
    _curMinRow = std::max(row - ScreenRow, 0);
    _curMaxRow = std::max(row, ScreenRow - 1);
    _curMinIndex = ConvertCoord::GetOffsetCoord(0, _curMinRow);
    _curMaxIndex = ConvertCoord::GetColMaxOffset(_curMaxRow);
}

void BoardState::InitCurScreenBalls() {
    _curScreenInfo.Clear();
    InitCurMinMaxIndex();
    EachBall(_curMinIndex, _curMaxIndex, [&](BallBase& ball) {
        if (IsDropBallById(ball.Id()) || IsWapeBallById(ball.Id())) {
            LogWarning("Ball no clear: index = {}", ball.Index());
            LogWarning("Ball no clear: index = {} {}", ball.Id(), int(ball.BubbleState()));
        } else {
            _curScreenInfo.AddBall(ball);
        }
        return false;
    });
}

int BoardState::CalculateMeshPos() const {
    const int deepest = GetMaxBallIndex(true);
    LogGame("GetMaxBallIndex: maxInde{}", deepest);
    return std::max(ConvertCoord::Row(std::max(deepest, 0)) - ScreenRow, -1);
}

void BoardState::UpdateCurMaxOffset() {
    _curMaxOffset = GetMaxBallIndex(true);
}

bool BoardState::CurBallIsInScreen(int index) const {
    return ConvertCoord::Row(index) >= ConvertCoord::Row(std::max(_curMaxOffset, 0)) - ScreenRow;
}

int BoardState::FirstScreenCell() const {
    return ConvertCoord::GetOffsetCoord(0, std::max(ConvertCoord::Row(GetMaxIndexIgnoreTriBall()) - ScreenRow, 0));
}

std::vector<int> BoardState::GetScreenAllBallList() const {
    std::vector<int> cells;
    for (int index = FirstScreenCell(); index <= GetMaxDicIndex(); index++) {
        const int id = GetBallIdByIndex(index);
        if (id >= 0 && !IsDropBallById(id) && !IsWapeBallById(id)) cells.push_back(index);
    }
    return cells;
}

template <class F>
void BoardState::EachScreenBall(F&& visit) const {
    const int row = std::max(ConvertCoord::Row(GetMaxDicIndex()) - ScreenRow, 0);
    EachBall(ConvertCoord::GetOffsetCoord(0, row), GetMaxDicIndex(), [&](BallBase& ball) {
        if (IsDropBallById(ball.Id()) || IsWapeBallById(ball.Id())) return false;
        return ball.BubbleType() != BubbleType::MirrorBall && visit(ball);
    });
}

std::vector<EColorType> BoardState::StatisticsScreenColor() const {
    std::vector<EColorType> colors;
    const auto add = [&](EColorType color) {
        if (color != EColorType::None && std::find(colors.begin(), colors.end(), color) == colors.end()) {
            colors.push_back(color);
        }
    };
    EachScreenBall([&](BallBase& ball) {
        add(ball.ColorType());
        add(ball.ViceColor());
        return colors.size() >= 4;
    });
    return colors;
}

bool BoardState::IsScreenAllBallColor(EColorType color) const {
    if (color == EColorType::None) return false;
    bool found = false, any = false;
    EachScreenBall([&](BallBase& ball) {
        any = any || ball.ColorType() != EColorType::None;
        found = ball.ColorType() == color || ball.ViceColor() == color;
        return found;
    });
    return found || !any;
}

// Random colours

EColorType BoardState::RandomOf(const std::vector<EColorType>& colors) {
    return colors[size_t(BoardRandom().Below(int(colors.size())))];
}

const std::vector<EColorType>& BoardState::GetTotolColors() const {
    return Level().TotolColors;
}

EColorType BoardState::GetRandomColor() const {
    std::vector<EColorType> colors;
    for (int id : _roundEndSkillBalls) {
        const BallBase* ball = GetBallBaseByBallId(id);
        if (!ball || ball->ColorType() == EColorType::None) continue;
        if (std::find(colors.begin(), colors.end(), ball->ColorType()) == colors.end())
            colors.push_back(ball->ColorType());
    }
    if (_roundEndSkillBalls.empty()) colors = GetTotolColors();
    if (colors.empty()) colors = {EColorType::Red, EColorType::Orange, EColorType::Blue, EColorType::Green};
    return RandomOf(colors);
}

EColorType BoardState::RandomCurScreenColor() const {
    return _curScreenColor.empty() ? GetRandomColor() : RandomOf(_curScreenColor);
}

EColorType BoardState::RandomColor(EColorType exclude) const {
    if (_curScreenColor.empty() || exclude == EColorType::None) return GetRandomColor();
    std::vector<EColorType> colors = _curScreenColor;
    if (colors.size() > 1) std::erase(colors, exclude);
    return RandomOf(colors);
}

EColorType BoardState::GetBornBallColor() {
    return Neighbours::launcher().GetFirstBabyColor() == EColorType::Red ? EColorType::Blue : EColorType::Red;
}

EColorType BoardState::RandomExistColor() const {
    const std::vector<EColorType> colors = BoardColors();
    return colors.empty() ? GetRandomColor() : RandomOf(colors);
}

EColorType BoardState::RandomScreenBallExistColor() const {
    const std::vector<EColorType> colors =
        GetSurplusColorNum() > 0 ? StatisticsScreenColor() : std::vector<EColorType>();
    return colors.empty() ? GetRandomColor() : RandomOf(colors);
}

bool BoardState::IsRoundRandomBallsColor(EColorType color) const {
    bool any = false;
    for (int id : _roundEndSkillBalls) {
        const BallBase* ball = GetBallBaseByBallId(id);
        if (ball && ball->ColorType() == color) return true;
        any = true;
    }
    return !any;
}

// Aiming

int BoardState::FreeCellBeside(int index, Point from) const {
    const bool isRight = from.x >= 0, isAbove = from.y >= 0;
    const auto [col, row] = ConvertCoord::OffsetToMeshPoint(index);
    const int beside = ConvertCoord::GetOffsetCoord(col + (row % 2 ? 0 : -1) + isRight, row + (isAbove ? -1 : 1));
    if (beside < 0 || GetBallBaseByIndex(beside)) return index;
    if (GetBallBaseByIndex(index)) return beside;
    const Point middle = {isRight ? ConvertCoord::Radius : -ConvertCoord::Radius,
                          isAbove ? ConvertCoord::RowHeight : -ConvertCoord::RowHeight};
    return Length(from) < Distance(from, middle) ? index : beside;
}

bool BoardState::IsEmptyBall(const BallBase& ball) {
    return ball.IsGhost() || ball.IsFreeBalloon();
}

bool BoardState::IsBallAdjacent(int index) const {
    if (GetBallBaseByIndex(index)) return false;
    for (int neighbor : ConvertCoord::Neighbors(index)) {
        const BallBase* ball = GetBallBaseByIndex(neighbor);
        if (ball && ball->BubbleType() != BubbleType::ReboundBall && !IsEmptyBall(*ball)) return true;
    }
    return false;
}

std::vector<Hex> BoardState::GetRemoveColorNeighbor(int index) const {
    std::vector<Hex> cells;
    for (int neighbor : ConvertCoord::Neighbors(index)) {
        const BallBase* ball = GetBallBaseByIndex(neighbor);
        if (ball && ball->ColorType() != EColorType::None && !ball->IsCloseSwitchEle() && !ball->IsGhost()) {
            cells.push_back(ball->BallHex());
        }
    }
    return cells;
}
