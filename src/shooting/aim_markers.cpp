/*
 * Turns an aim path into markers on the board and reactions of the balls around the target. Show
 * first settles the target, which updates the neighbours' reactions and the skill's cells, and
 * then marks cells according to the armed skill. BreatheAimBall draws them with a pool of markers
 * that grows on demand and is never shrunk. CancelAimBall takes everything back, while LockedAim
 * first lets go of the reacting balls so that they aren't cancelled.
 */
#include "shooting/aim_markers.h"

#include <algorithm>
#include <cmath>

#include "assets/aab_util.h"
#include "board/grid/flower_layout.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/level_stage.h"
#include "shooting/ball_skill_mgr.h"
#include "shooting/born_box_mgr.h"
#include "shooting/scene_board.h"

namespace {

constexpr size_t UsualMarkers = 8, MostCells = 256;
constexpr float LaserPreviewLength = 15, TableTop = -5;

}  // namespace

void AimMarkers::Prepare(Ref<Node> parent) {
    _parent = parent;
    _marked.reserve(MostCells);
    _skillCells.reserve(MostCells);
    for (size_t i = 0; i < UsualMarkers; i++) AddMarker();
}

void AimMarkers::AddMarker() {
    const Ref<Node> node = AABUtil::InstantiateGamePrefab("AimBall", _parent);
    node->SetOn(false);
    _markers.push_back({node, node->Find("Cell"), node->Find("FX_UI_AimBall"), node->Find("Cell/Ball")->Get<Sprite>()});
}

// The reference points into the pool's vector, so it holds only until the pool grows again.
const AimMarkers::Marker& AimMarkers::GetAimBall(size_t index) {
    while (_markers.size() <= index) AddMarker();
    return _markers[index];
}

void AimMarkers::Show(const AimPath& path, bool hasBoardMoved) {
    // A target that the model doesn't want shown is treated like no target, -1.
    SetAimBallPos(Model().IsAimShown(path.target, path.balloon.has_value()) ? path.target : -1, hasBoardMoved);
    switch (Model().BallSkill()) {
        case SkillType::LineLaser:
            return UpdateLinerSkillAim(path);
        case SkillType::RemoveColor:
            return UpdateSkillAim(path);
        default:
            return BreatheAimBall(_skillCells);
    }
}

// --- Choosing the cells

void AimMarkers::SetAimBallPos(int target, bool hasBoardMoved) {
    // A moved board calls for a new search even if the target is the same, since other balls may
    // now surround it.
    if (target == _target && !hasBoardMoved) return;
    // Must come before FindSkillCells, which reads _target.
    if (target != _target) OnAimChange(target);
    FindSkillCells(Model().BallSkill());
    if (Model().BallSkill() == SkillType::RemoveColor) _roundBall = GetRemoveColorTf(target);
}

void AimMarkers::UpdateLinerSkillAim(const AimPath& path) {
    // Takes the direction from the first segment, so the path must have at least two points.
    StartWipeLineSkill(path.points[0], path.points[1] - path.points[0], LaserPreviewLength, _skillCells);
    BreatheAimBall(_skillCells);
}

void AimMarkers::FindSkillCells(SkillType skill) {
    _skillCells.clear();
    if (_target < 0) return;
    if (skill == SkillType::None) {
        _skillCells.push_back(_target);
        return;
    }
    // On a rotating map only cells of the flower at the current progress may be marked.
    const bool hasFlowers = Model().Level().gameMold == GameType::RotateMap;
    for (const Hex& hex : BallSkillMgr::SkillCells(ConvertCoord::QoffsetToHex(_target), skill)) {
        const int cell = ConvertCoord::HexToOffset(hex);
        // A negative cell is off the board, and must be dropped before the calls that use it as an
        // index.
        if (cell < 0 || (hasFlowers && FlowerLayout::FlowerOf(cell) != Model().GetCurProgress())) continue;
        if (CreateBall::Instance->GetSquareByIndex(cell).y < TableTop) continue;
        // Keeps each cell once, because each entry takes a marker of its own.
        if (std::ranges::find(_skillCells, cell) == _skillCells.end()) _skillCells.push_back(cell);
    }
}

std::vector<Ref<BallCtrl>> AimMarkers::GetRemoveColorTf(int target) {
    std::vector<Ref<BallCtrl>> balls;
    if (target < 0) return balls;
    for (const Hex& hex : Model().GetRemoveColorNeighbor(target)) {
        const Ref<BallCtrl> ball = LevelStage::Instance->GetBallCtrlByIndex(ConvertCoord::HexToOffset(hex));
        if (ball) balls.push_back(ball);
    }
    return balls;
}

// The colour of the neighbour nearest to the end of the line.
EColorType AimMarkers::GetRemoveSkillColor(const AimPath& path) const {
    if (_target < 0) return EColorType::None;
    const Point end = path.points[path.count - 1];
    const auto distance = [&](const Ref<BallCtrl>& ball) {
        // _roundBall is kept between calls, so a ball in it may be gone by now. Such a ball counts
        // as infinitely far and is chosen only if no other is left, which the check below turns
        // into None.
        return ball ? Distance(CreateBall::Instance->GetSquareByIndex(ball->GetBallIndex()), end) : INFINITY;
    };
    const auto nearest = std::ranges::min_element(_roundBall, {}, distance);
    return nearest == _roundBall.end() || !*nearest ? EColorType::None : (*nearest)->GetCurBall()->ColorType();
}

// Marks every ball of the rainbow ball's colour on screen, or only the target if it has no colour.
void AimMarkers::UpdateSkillAim(const AimPath& path) {
    const EColorType color = GetRemoveSkillColor(path);
    const std::vector<int>* cells = Model().CurScreenInfo().ColorCanWipe().Find(color);
    // Three cases follow. Without a colour only the target is marked. A colour with cells on
    // screen marks those cells. A colour without an entry marks nothing, and the remembered colour
    // is None.
    _skillCacheColor = cells ? color : EColorType::None;
    if (color == EColorType::None) return BreatheAimBall(_skillCells);
    BreatheAimBall(cells ? std::span<const int>(*cells) : std::span<const int>());
}

// --- Showing the markers

void AimMarkers::BreatheAimBall(std::span<const int> cells) {
    // The same cells in the same order leave the markers on, so their fades run on. On a change
    // all go off first, which also clears those that the new, perhaps shorter, list doesn't need.
    if (!std::ranges::equal(cells, _marked)) {
        _marked.assign(cells.begin(), cells.end());
        for (const Marker& marker : _markers) marker.node->SetOn(false);  // restarts all fades in sync
    }
    // Without a skill the marker shows the picture of the ball about to be shot. With one the
    // picture stays empty and the sprite is disabled.
    const Picture ball = Model().BallSkill() == SkillType::None ? BornBoxMgr::Instance().GetBabySprite(0) : Picture();
    for (size_t i = 0; i < cells.size(); i++) {
        const Marker& marker = GetAimBall(i);
        // A cell with a ball in it gets the ring, a free one the cell picture.
        const bool isTaken = bool(LevelStage::Instance->GetBallCtrlByIndex(cells[i]));
        marker.node->SetWorldPosition(CreateBall::Instance->GetSquareByIndex(cells[i]));
        marker.cell->SetOn(!isTaken);
        marker.ring->SetOn(isTaken);
        marker.ball->SetEnabled(bool(ball));
        if (ball) marker.ball->SetPicture(ball);
        marker.node->SetOn(true);
    }
}

void AimMarkers::OnAimChange(int target) {
    _target = target;
    LevelStage::Instance->SetLucencyUpwards(target);
    std::array<Ref<BallCtrl>, 6> around;
    // With target -1 the loop doesn't run and the array stays empty, so every aimed ball is
    // cancelled below.
    for (size_t i = 0; target >= 0 && i < around.size(); i++) {
        around[i] = LevelStage::Instance->GetBallCtrlByIndex(ConvertCoord::Neighbors(target)[i]);
    }
    // Balls that also neighbour the new target keep their reaction without a restart. Adjacent
    // cells share two neighbours, so a move by one cell leaves up to two balls untouched. Lost
    // balls are dropped, the others are cancelled.
    std::erase_if(_aimed, [&](const Ref<BallCtrl>& ball) {
        if (ball && std::ranges::find(around, ball) != around.end()) return false;
        if (ball && ball->IsAimed()) ball->CancelAimed();
        return true;
    });
    for (const Ref<BallCtrl>& ball : around) AddAimBall(ball);
}

void AimMarkers::AddAimBall(const Ref<BallCtrl>& ball) {
    // Skips empty cells and balls that are already reacting, so that Aimed isn't called on them
    // again.
    if (!ball || std::ranges::find(_aimed, ball) != _aimed.end()) return;
    _aimed.push_back(ball);
    ball->Aimed();
}

void AimMarkers::CancelAimBall() {
    if (_target >= 0) OnAimChange(-1);
    _skillCells.clear();
    BreatheAimBall({});
    _skillCacheColor = EColorType::None;
}

void AimMarkers::LockedAim() {
    for (const Ref<BallCtrl>& ball : _aimed) {
        if (ball) ball->LockedAim();
    }
    // Has to happen before CancelAimBall, which would otherwise cancel the reactions just locked.
    _aimed.clear();
    CancelAimBall();
}
