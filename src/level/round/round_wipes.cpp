// Plays the wipe records of a small round, all at the same time, each ring by ring at the pace of its skill.
#include <algorithm>

#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/fairies.h"
#include "engine/time/clocks.h"
#include "level/camera_move_ctrl.h"
#include "level/round/initiative_phase.h"
#include "level/round/round_stage.h"
#include "level/round/skill_effects.h"
#include "shooting/ball_skill_mgr.h"

namespace {

constexpr float LaserWait = 0.4f;

struct Count {  // RAII count of running coroutines; stays correct if one is cancelled
    explicit Count(int& number) : _number(number) { _number++; }
    ~Count() { _number--; }
    Count(const Count&) = delete;

private:
    int& _number;
};

bool IsColRowComboSkill(SkillType skill) {
    return skill == (SkillType::OneCol | SkillType::OneRow) || IsContainSkill(skill, SkillType::ShortCol);
}

// Splits a combined skill into its non-column part and its column part.
std::pair<SkillType, SkillType> SortColSkillShow(SkillType skill) {
    const SkillType column = IsContainSkill(skill, SkillType::OneCol) ? SkillType::OneCol : SkillType::ShortCol;
    return {SkillType(int(skill) - int(column)), column};
}

// Brings the highest cell of a wipe into view.
void WipeMinRaw(const ElementBallInfo& record) {
    int highest = -1;
    for (const auto& [index, result] : record.WipeMap) highest = highest < 0 ? index : std::min(highest, index);
    CameraMoveCtrl::Instance->MoveCamera(highest);
}

int DistanceOf(int from, int to) {  // the laser has no cell: all its balls go at once
    return from < 0 ? 0 : ConvertCoord::QoffsetToHex(from).Distance(ConvertCoord::QoffsetToHex(to));
}

void AddStep(std::vector<std::vector<int>>& steps, int distance, int cell) {
    if (steps.size() <= size_t(distance)) steps.resize(size_t(distance) + 1);
    steps[size_t(distance)].push_back(cell);
}

}  // namespace

void RoundStage::OnWipeBallList(int cell) {
    if (!_wipes) return FirstTriBall(cell);
    DestroyNormalWipe(cell);
}

void RoundStage::FirstTriBall(int cell) {
    LogGame("FirstTriBall: {}", cell);
    BeginWipes();
    DestroyNormalWipe(cell);
}

void RoundStage::DestroyNormalWipe(int cell) {
    Run(DestroyBallsArray(cell));
}

void RoundStage::BeginWipes() {
    if (_wipes) return;
    _triWipeDic.clear();
    _gameMaxIndex = Model().GetMaxBallIndex(true);
    _wipes = Run(PlayWipes());
}

bool RoundStage::IsQuiet() {
    std::erase(_fairies, Ref<Component>());
    return _playing == 0 && _fairies.empty();
}

// Ends when every record has played. Always suspends first, so it never ends inside a call from the model.
Routine RoundStage::PlayWipes() {
    for (;;) {
        co_await Until([this] { return IsQuiet(); });
        const OrderedMap<int, WipeRecord> records = Model().ElemInfoDic;
        if (_triWipeDic.size() >= records.size()) break;
        for (const auto& [cell, record] : records) DestroyNormalWipe(cell);  // those that no ball or fairy has started
    }
    _wipes = {};
    WipeBallIsOver();
}

Routine RoundStage::DestroyBallsArray(int cell) {
    const WipeRecord* found = Model().ElemInfoDic.Find(cell);
    if (!found || !_triWipeDic.insert(cell).second) co_return;
    const WipeRecord record = *found;
    const Count playing(_playing);
    const Point position = cell < 0 ? Point() : CreateBall::Instance->GetSquareByIndex(cell);
    SkillEffects::PlayTriBallSkill(record->TrigSkill, position);
    Fairies::CreatFairyList(*record, position);
    WipeMinRaw(*record);
    if (record->TrigSkill == SkillType::LineLaser) co_await Seconds(LaserWait);
    CalculateWipeTomato(*record);
    if (IsColRowComboSkill(record->TrigSkill)) {
        co_await ColSkillWipeArray(record);
    } else {
        co_await NormalSkillWipeArray(record);
    }
}

// Wipes ring by ring, outwards from the triggering ball.
Routine RoundStage::NormalSkillWipeArray(WipeRecord record) {
    const SkillType skill = record->TrigSkill;
    const int from = record->TrigBallKey;
    Steps steps(1);
    for (const auto& [cell, result] : record->WipeMap) AddStep(steps, DistanceOf(from, cell), cell);
    if (skill != SkillType::None && from >= 0 && !record->WipeMap.contains(from)) steps[0].push_back(from);
    for (const int cell : DelayBalls(*record)) AddStep(steps, DistanceOf(from, cell), cell);
    WipeStep(*record, steps[0]);
    double next = GameTime().now + BallSkillMgr::GetWipeBeginWaitTime(skill);
    for (size_t i = 1; i <= steps.size(); i++) {
        next += BallSkillMgr::GetWipeWaitTime(skill);
        if (next > GameTime().now) co_await Seconds(next - GameTime().now);
        if (i < steps.size()) WipeStep(*record, steps[i]);
    }
}

// Wipes the row and the column in parallel, each at its own pace.
Routine RoundStage::ColSkillWipeArray(WipeRecord record) {
    const auto [row, column] = SortColSkillShow(record->TrigSkill);
    std::vector<int> inRow;
    for (const Hex& hex : BallSkillMgr::CalculateSkillAimBall(ConvertCoord::QoffsetToHex(record->TrigBallKey), row)) {
        inRow.push_back(ConvertCoord::HexToOffset(hex));
    }
    Steps rowSteps, columnSteps;
    for (const auto& [cell, result] : record->WipeMap) {
        const bool isInRow = std::ranges::find(inRow, cell) != inRow.end();
        AddStep(isInRow ? rowSteps : columnSteps, DistanceOf(record->TrigBallKey, cell), cell);
    }
    WipeStep(*record, DelayBalls(*record));
    const RoutineHandle other = Run(SkillWipeArray(record, std::move(rowSteps), row));
    co_await SkillWipeArray(record, std::move(columnSteps), column);
    if (other) co_await other;
}

Routine RoundStage::SkillWipeArray(WipeRecord record, Steps steps, SkillType skill) {
    if (steps.empty()) co_return;
    double next = GameTime().now + BallSkillMgr::GetWipeBeginWaitTime(skill);
    for (size_t i = 0; i <= steps.size(); i++) {  // the last step is followed by a wait too
        if (next > GameTime().now) co_await Seconds(next - GameTime().now);
        if (i < steps.size()) WipeStep(*record, steps[i]);
        next += BallSkillMgr::GetWipeWaitTime(skill);
    }
}

// The cells of balls beside this wipe that stay, but lose an element after the wipes. The record doesn't wait for those
// that other records hit.
std::vector<int> RoundStage::DelayBalls(const ElementBallInfo& record) {
    std::vector<int> cells;
    if (!Model().HasMatchInfo()) return cells;
    for (const int id : Model().MatchInfo().DelayWipeElement) {
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        const int cell = ball ? ball->GetBallIndex() : -1;
        if (cell < 0 || record.WipeMap.contains(cell)) continue;
        const auto isWiped = [&](int next) { return record.WipeMap.contains(next); };
        if (std::ranges::any_of(ConvertCoord::Neighbors(cell), isWiped)) cells.push_back(cell);
    }
    return cells;
}

void RoundStage::WipeStep(const ElementBallInfo& record, const std::vector<int>& cells) {
    for (const int cell : cells) {
        const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell);
        if (ball) ball->OnReadyWipe();
        if (record.WipeMap.contains(cell) || cell == record.TrigBallKey) WipeBallOnEliminate(record, cell);
    }
}

void RoundStage::WipeBallOnEliminate(const ElementBallInfo& record, int cell) {
    const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell);
    if (!ball) return;
    BallCtrl& view = *ball;  // the Ref reads as null once the ball has burst
    int result = ball->BallOnEliminate(record.TrigSkill);
    const int* recorded = record.WipeMap.Find(cell);
    if (result != Eliminated && recorded && *recorded == ElementBallInfo::TwoHits) {
        result = ball->BallOnEliminate(record.TrigSkill);
    }
    if (result == Eliminated) {
        WipeNeighbor(cell);
        if (view.GetCurBall()->IsGhost()) return;
        BallMapRemoveBall(view);
        InitiativePhase::Instance->MarkCell(cell);
        if (Model().IsFairyTarget(cell)) return;
    } else if (result != KeepsBall) {
        return;
    }
    Run(DestroyBallsArray(cell));
}

void RoundStage::WipeNeighbor(int cell) {
    for (const int index : ConvertCoord::Neighbors(cell)) {
        if (const Ref<BallCtrl> next = GetBallCtrlByIndex(index)) next->OnWipeNeighbor(cell);
    }
}

void RoundStage::CalculateWipeTomato(const ElementBallInfo& record) {
    if (OnTomatoes.Size() == 0) return;
    int count = 0, origin = record.TrigBallKey;
    for (const auto& [cell, result] : record.WipeMap) {
        const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell);
        if (!ball || result != Eliminated || ball->GetCurBall()->ConfigId() != PlainBallId(EColorType::Red)) continue;
        if (!_collectHash.insert(ball->Id()).second) continue;
        if (origin < 0) origin = cell;
        count++;
    }
    if (count > 0) OnTomatoes(count, CreateBall::Instance->GetSquareByIndex(origin), record.TrigSkill);
}

void RoundStage::CalculateReplaceTomato(int cell) {
    OnTomatoes(1, CreateBall::Instance->GetSquareByIndex(cell), SkillType::None);
}
