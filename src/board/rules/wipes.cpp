// Removing balls from the board: wipes, and drops of unsupported balls.

#include "board/board_hosts.h"
#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "board/neighbours.h"
#include "core/event_bus.h"
#include "core/list_ex.h"

namespace {

bool AddEnergySkill(SkillType skill) {
    return skill == SkillType::None || skill == SkillType::Radial || skill == SkillType::FairySkill;
}

// Flood fill that finds connected groups of balls and whether they hang from an anchor.
class AnchorSearch {
public:
    explicit AnchorSearch(const GameBase& board) : _board(board), _marks(size_t(board.GetMaxDicIndex()) + 1, Unseen) {}

    // The cells of this cell's group if it falls; empty if it is anchored or was already visited.
    std::span<const int> FallingGroup(int index) {
        _group.clear();
        if (_marks[size_t(index)] != Unseen || _board.IsDropBallByIndex(index)) return {};
        if (!IsStaticLinkBall(*_board.GetBallBaseByIndex(index))) return _group;
        for (int cell : _group) _marks[size_t(cell)] = Held;
        return {};
    }

private:
    enum Mark : char { Unseen, Seen, Held };

    static bool IsAnchor(const BallBase& ball) { return ball.Index() < ConvertCoord::Columns() || ball.IsFloat(); }

    bool IsStaticLinkBall(const BallBase& ball) {
        _marks[size_t(ball.Index())] = Seen;
        _group.push_back(ball.Index());
        bool held = IsAnchor(ball);
        for (int index : ConvertCoord::Neighbors(ball.Index())) {
            const BallBase* next = _board.GetBallBaseByIndex(index);
            if (!next || _marks[size_t(index)] == Seen || _board.IsDropBallById(next->Id())) continue;
            held |= _marks[size_t(index)] == Held || IsAnchor(*next) || IsStaticLinkBall(*next);
        }
        return held;
    }

    const GameBase& _board;
    std::vector<Mark> _marks;  // by cell
    std::vector<int> _group;
};

}  // namespace

void GameBase::AddWipeBall(BallBase& ball, SkillType skill) {
    if (!_wipeBallId.insert(ball.Id()).second) return;
    DicRemoveBall(ball.Id());
    CollectWipeBubble(ball, skill);
    Statistics.NormalWipeOne();
    if (AddEnergySkill(skill)) {
        ball.SucAddEnergy();
        AddEnergy(ball.ColorType(), ball.WipeEnergy());
    }
}

void GameBase::CollectWipeBubble(const BallBase& ball, SkillType skill) {
    _collectNum += ball.ConfigId() == PlainBallId(EColorType::Red);
    _skillWipeNum += ball.BubbleType() == BubbleType::Rezoru && skill != SkillType::None;
}

void GameBase::RemoveEmptyBallData(int id) {
    LogGame("RemoveEmptyBallData: id={}", id);
    BallBase& ball = *GetMadeBall(id);
    ball.SetBallWipe();
    _isInvalid = false;
    LeaveBall(ball);
    RemoveIndex(ball.Index());
}

void GameBase::DicRemoveBall(int id) {
    BallBase* ball = GetBallBaseByBallId(id);
    if (!ball) return;
    Statistics.RemoveOne();
    ball->SetBallWipe();
    UnlistBall(*ball);
    LeaveBall(*ball);
    if (GetBallIdByIndex(ball->Index()) == id) RemoveIndex(ball->Index());
    ball->RemoveGameDic();
    RemoveStandbyBall(id);
    _isInvalid = false;
    if (!IsWapeBallById(id) && ball->BubbleType() != BubbleType::MirrorBall) {
        ball->SucAddEnergy();
        AddEnergy(ball->ColorType(), ball->WipeEnergy());
    }
}

void GameBase::AddCollectDropBall(const BallBase& ball, bool pushedOff) {
    Statistics.DropOne();
    if (ball.BubbleType() != BubbleType::Rezoru) return;
    _dropNum++;
    _dropNumExButt += !pushedOff;
}

// Anchors are the top row and floating balls. Groups drop in the order found; the launcher's colour weights depend on
// that order.
void GameBase::CalculateDropOutBall() {
    AnchorSearch search(*this);
    for (int start : OccupiedCells()) {
        for (int index : search.FallingGroup(start)) DropBall(*GetBallBaseByIndex(index), false);
    }
    RemoveBallFromStandby();
    RemoveDropBallData();
    if (CheckIsAllDestory()) {
        ChangeStandbyToDrop();
        RemoveDropBallData();
    }
    DispatchEnergyUpdate();
}

bool GameBase::CheckIsAllDestory() const {
    bool anyLeft = false;
    EachBall(0, GetMaxDicIndex(),
             [&](const BallBase& ball) { return anyLeft = ball.BubbleState() == BubbleState::None; });
    return !anyLeft;
}

void GameBase::SmallRoundBallDrop(const Show& show) {
    _roundStep++;
    // No effect for balls whose views have already paid.
    for (int id : _wipeBallId) Neighbours::launcher().PayFor(*GetMadeBall(id));
    CalculateDropOutBall();
    show();
    EnumEvent::Dispatch(EventDefine::GameSmallRoundDrop);
}

bool GameBase::SmallRoundEnd() {
    _roundStep++;
    DelayWipeInfo();
    EnumEvent::Dispatch(EventDefine::GameSmallRoundEnd);
    if (FairyRoundBegin()) return true;
    CheckEnterInitia();
    return false;
}

void GameBase::DropBall(BallBase& ball, bool pushedOff) {
    ball.DropBall();
    if (ball.BubbleState() == BubbleState::TakeOff) {
        AddStandbyBall(ball.Id());
    } else if (_dropBalls.insert(ball.Id()).second) {
        if (pushedOff) ball.RemoveLockEle();
        AddCollectDropBall(ball, pushedOff);
    }
}

void GameBase::RemoveBallFromStandby() {
    for (int id : _standbyBalls) {
        const int index = GetMadeBall(id)->Index();
        if (GetBallIdByIndex(index) == id) RemoveIndex(index);
    }
}

void GameBase::SetOverDropBall(int row) {
    EachBall(ConvertCoord::GetOffsetCoord(0, row), GetMaxDicIndex(), [&](BallBase& ball) {
        if (!IsDropBallById(ball.Id())) DropBall(ball, true);
        return false;
    });
    RemoveBallFromStandby();
    FreedAllFetters();
    RemoveDropBallData();
    CalculateDropOutBall();
}

void GameBase::RemoveDropBallData() {
    for (int id : _dropBalls) DicRemoveBall(id);
    EnumEvent::Dispatch(EventDefine::CollectDrop);
}

int GameBase::ChangeStandbyToDrop() {
    std::vector<int> falling;
    for (int id : _standbyBalls) {
        BallBase& ball = *GetMadeBall(id);
        if (ball.BubbleState() != BubbleState::Droping) continue;
        ball.OnDropBall();
        if (_dropBalls.insert(id).second) AddCollectDropBall(ball, false);
        falling.push_back(id);
    }
    if (!_standbyBalls.empty()) ListEx::Dump(falling);
    for (int id : falling) RemoveStandbyBall(id);
    return int(falling.size());
}

void GameBase::TakeOffElements(const OrderedSet<int>& balls) {
    for (int id : balls) {
        if (BallBase* ball = GetMadeBall(id)) ball->ElementWipe([](int) {});
    }
}

void GameBase::DelayWipeInfo() {
    if (!_matchInfo) return;
    EnumEvent::Dispatch(EventDefine::GameEventDelayWipeElement);
    TakeOffElements(_matchInfo->DelayWipeElement);
    _matchInfo->Clear();
}
