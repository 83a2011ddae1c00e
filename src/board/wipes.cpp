// Balls that leave the board: wiped ones, and those that nothing holds any more.
#include "board/convert_coord.h"
#include "board/game_base.h"
#include "core/event_bus.h"

namespace {

// Skills for which AddWipeBall pays energy; a wipe by another skill still counts in the
// statistics.
bool GivesEnergy(SkillType skill) {
    return skill == SkillType::None || skill == SkillType::Radial || skill == SkillType::FairySkill;
}

}  // namespace

// Inserting the id is the once-only guard. A second call for the same ball returns before the
// counters, the removal and the energy, so a ball reached by two wipes counts once.
void GameBase::AddWipeBall(BallBase& ball, SkillType skill) {
    if (!_wipeBallId.insert(ball.Id()).second) return;
    DicRemoveBall(ball.Id());
    _collectNum += ball.ConfigId() == PlainBallId(EColorType::Red);
    _skillWipeNum += ball.BubbleType() == BubbleType::Rezoru && skill != SkillType::None;
    Statistics.NormalWipeNum++;
    if (GivesEnergy(skill)) {
        ball.SucAddEnergy();
        AddEnergy(ball.ColorType(), ball.WipeEnergy());
    }
}

// An id without a ball is ignored. RemoveDropBallData relies on this, because it passes the same
// ids again on later calls.
void GameBase::DicRemoveBall(int id) {
    BallBase* ball = GetBallBaseByBallId(id);
    if (!ball) return;
    Statistics.RemoveNum++;
    ball->SetBallWipe();
    UnlistBall(*ball);
    LeaveBall(*ball);
    // The cell may have been freed by FreeStandbyCells or listed under another id by now; only a
    // cell that still names this ball is cleared.
    if (GetBallIdByIndex(ball->Index()) == id) RemoveIndex(ball->Index());
    ball->RemoveGameDic();
    _standbyBalls.erase(id);
    _isInvalid = false;
    // Pays for balls that leave without a wipe, such as dropped ones. For wiped balls AddWipeBall
    // decides by skill.
    if (!IsWapeBallById(id) && ball->BubbleType() != BubbleType::MirrorBall) {
        ball->SucAddEnergy();
        AddEnergy(ball->ColorType(), ball->WipeEnergy());
    }
}

// DropNum counts every ball, the other two only Rezoru balls. If three of those fall and one was
// pushed off, _dropNum grows by 3 and _dropNumExButt by 2.
void GameBase::AddCollectDropBall(const BallBase& ball, bool pushedOff) {
    Statistics.DropNum++;
    if (ball.BubbleType() != BubbleType::Rezoru) return;
    _dropNum++;
    _dropNumExButt += !pushedOff;
}

// Balls in the top row and floating ones hold themselves and whatever touches them. Groups fall in the order in which
// their balls are found: the launcher's colours depend on it.
void GameBase::CalculateDropOutBall() {
    // Seen means visited, either in the group being searched or in one that fell; Held means the
    // group is known to stay. Fallen cells keep Seen, so neither the outer loop nor a later search
    // enters them again.
    enum Mark : char { Unseen, Seen, Held };
    std::vector<Mark> marks(size_t(GetMaxDicIndex()) + 1, Unseen);
    std::vector<int> group;
    const int topRow = ConvertCoord::Columns();
    const auto holds = [&](const BallBase& ball) { return ball.Index() < topRow || ball.IsFloat(); };
    // Depth-first search that collects the connected balls in `group` and returns whether any of
    // them is held. If A touches B and B touches a top-row ball, B returns true, A takes that
    // over, and both stay.
    const auto isHeld = [&](const auto& self, const BallBase& ball) -> bool {
        marks[size_t(ball.Index())] = Seen;
        group.push_back(ball.Index());
        bool held = holds(ball);
        for (int index : ConvertCoord::Neighbors(ball.Index())) {
            const BallBase* next = GetBallBaseByIndex(index);
            if (!next || marks[size_t(index)] == Seen || IsDropBallById(next->Id())) continue;
            // A neighbour that holds settles the question without being entered. It isn't added to
            // this group; the outer loop gives it its own turn.
            if (marks[size_t(index)] == Held || holds(*next)) {
                held = true;
            } else {
                // The operator |= evaluates the call even if `held` is already true, so the search
                // goes on and the group is complete.
                held |= self(self, *next);
            }
        }
        return held;
    };
    for (int start : OccupiedCells()) {
        if (marks[size_t(start)] != Unseen || IsDropBallById(GetBallIdByIndex(start))) continue;
        group.clear();
        const bool held = isHeld(isHeld, *GetBallBaseByIndex(start));
        for (int index : group) {
            if (held) {
                marks[size_t(index)] = Held;
            } else {
                DropBall(*GetBallBaseByIndex(index), false);
            }
        }
    }
    FreeStandbyCells();
    RemoveDropBallData();
    bool anyLeft = false;
    // `anyLeft` is overwritten for each ball visited, so the result relies on EachBall stopping at
    // the first true.
    EachBall(0, GetMaxDicIndex(),
             [&](const BallBase& ball) { return anyLeft = ball.BubbleState() == BubbleState::None; });
    // With no resting ball left, standby balls that are already dropping are turned into drops at
    // once, and the second removal takes them away too.
    if (!anyLeft) {
        ChangeStandbyToDrop();
        RemoveDropBallData();
    }
    DispatchEnergyUpdate();
}

// The ball's own DropBall must run first, because the state it leaves decides the path: TakeOff
// waits in _standbyBalls, any other state goes to _dropBalls, where the insertion keeps a ball
// from being counted twice.
void GameBase::DropBall(BallBase& ball, bool pushedOff) {
    ball.DropBall();
    if (ball.BubbleState() == BubbleState::TakeOff) {
        _standbyBalls.insert(ball.Id());
    } else if (_dropBalls.insert(ball.Id()).second) {
        if (pushedOff) ball.RemoveLockEle();
        AddCollectDropBall(ball, pushedOff);
    }
}

// Standby balls give up their cells but stay in the set. Each id in it must still have a ball, as
// the pointer isn't checked.
void GameBase::FreeStandbyCells() {
    for (int id : _standbyBalls) {
        const int index = GetMadeBall(id)->Index();
        if (GetBallIdByIndex(index) == id) RemoveIndex(index);
    }
}

// Balls from the given row on go first, marked as pushed off. CalculateDropOutBall has to come
// last: it finds the balls that lost their hold through this and counts them as ordinary drops.
void GameBase::PushOff(int row) {
    EachBall(ConvertCoord::GetOffsetCoord(0, row), GetMaxDicIndex(), [&](BallBase& ball) {
        if (!IsDropBallById(ball.Id())) DropBall(ball, true);
        return false;
    });
    FreeStandbyCells();
    FreedAllFetters();
    RemoveDropBallData();
    CalculateDropOutBall();
}

void GameBase::RemoveDropBallData() {
    for (int id : _dropBalls) DicRemoveBall(id);
    EnumEvent::Dispatch(EventDefine::CollectDrop);
}

int GameBase::ChangeStandbyToDrop() {
    int count = 0;
    // The loop erases from _standbyBalls, so it walks a copy.
    const OrderedSet<int> standby = _standbyBalls;
    for (int id : standby) {
        BallBase& ball = *GetMadeBall(id);
        if (ball.BubbleState() != BubbleState::Droping) continue;
        ball.OnDropBall();
        if (_dropBalls.insert(id).second) AddCollectDropBall(ball, false);
        _standbyBalls.erase(id);
        count++;
    }
    return count;
}

void GameBase::TakeOffElements(const OrderedSet<int>& balls) {
    for (int id : balls) {
        if (BallBase* ball = GetMadeBall(id)) ball->ElementWipe([](int) {});
    }
}

// Listeners run before the elements are taken off and still see the full match info. Resetting it
// afterwards keeps a later call from wiping the same elements again.
void GameBase::DelayWipeInfo() {
    if (!_matchInfo) return;
    EnumEvent::Dispatch(EventDefine::GameEventDelayWipeElement);
    TakeOffElements(_matchInfo->DelayWipeElement);
    *_matchInfo = {};
}
