#include "shooting/aim_markers.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "board/flower_layout.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/level_stage.h"
#include "shooting/ball_skill_mgr.h"
#include "shooting/born_box_ctrl.h"

namespace {

constexpr size_t UsualMarkers = 8, MostCells = 256;
constexpr float LaserPreviewLength = 15;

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

void AimMarkers::Show(const AimPath& path, bool hasBoardMoved) {
    const SkillType skill = Model().BallSkill();
    const int target = Model().IsAimShown(path.target, path.balloon.has_value()) ? path.target : -1;
    const bool isStale = target != _target || hasBoardMoved;
    if (target != _target) OnAimChange(target);
    if (skill == SkillType::RemoveColor) {
        if (isStale) FindColorNeighbors();
        return BreatheAimBall(ColorCells(path));
    }
    if (skill == SkillType::LineLaser) {
        StartWipeLineSkill(path.points[0], path.points[1] - path.points[0], LaserPreviewLength, _skillCells);
    } else if (isStale) {
        FindSkillCells(skill);
    }
    BreatheAimBall(_skillCells);
}

// --- Which cells

void AimMarkers::FindSkillCells(SkillType skill) {
    _skillCells.clear();
    if (_target < 0) return;
    if (skill == SkillType::None) {
        _skillCells.push_back(_target);
        return;
    }
    const bool hasFlowers = Model().Level().gameMold == GameType::RotateMap;
    for (const Hex& hex : BallSkillMgr::SkillCells(ConvertCoord::QoffsetToHex(_target), skill)) {
        const int cell = ConvertCoord::HexToOffset(hex);
        if (cell < 0 || (hasFlowers && FlowerLayout::FlowerOf(cell) != Model().GetCurProgress())) continue;
        if (std::ranges::find(_skillCells, cell) == _skillCells.end()) _skillCells.push_back(cell);
    }
}

void AimMarkers::FindColorNeighbors() {
    _colorNeighbors.clear();
    if (_target < 0) return;
    for (const Hex& hex : Model().GetRemoveColorNeighbor(_target))
        _colorNeighbors.push_back(ConvertCoord::HexToOffset(hex));
}

// The rainbow ball takes the colour of the neighbour that it touches, wherever it is on screen.
std::span<const int> AimMarkers::ColorCells(const AimPath& path) {
    _removeColor = EColorType::None;
    if (_target < 0) return {};
    const Point end = path.points[path.count - 1];
    const auto distance = [&](int cell) { return Distance(CreateBall::Instance->GetSquareByIndex(cell), end); };
    const auto nearest = std::ranges::min_element(_colorNeighbors, {}, distance);
    if (nearest == _colorNeighbors.end()) return {&_target, 1};
    const EColorType color = Model().GetBallBaseByIndex(*nearest)->ColorType();
    const std::vector<int>* cells = Model().CurScreenInfo().ColorCanWipe().Find(color);
    if (!cells) return {&_target, 1};
    _removeColor = color;
    return *cells;
}

// --- How they look

void AimMarkers::BreatheAimBall(std::span<const int> cells) {
    while (_markers.size() < cells.size()) AddMarker();
    if (!std::ranges::equal(cells, _marked)) {
        _marked.assign(cells.begin(), cells.end());
        for (const Marker& marker : _markers) marker.node->SetOn(false);  // so that all fade in step
    }
    const Picture ball = Model().BallSkill() == SkillType::None ? BornBoxCtrl::GetBabySprite(0) : Picture();
    for (size_t i = 0; i < cells.size(); i++) {
        const Marker& marker = _markers[i];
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
    LevelStage::Instance->OnAim(target);
    std::array<Ref<BallCtrl>, 6> around;
    for (size_t i = 0; target >= 0 && i < around.size(); i++) {
        around[i] = LevelStage::Instance->GetBallCtrlByIndex(ConvertCoord::Neighbors(target)[i]);
    }
    std::erase_if(_aimed, [&](const Ref<BallCtrl>& ball) {
        if (ball && std::ranges::find(around, ball) != around.end()) return false;
        if (ball && ball->IsAimed()) ball->CancelAimed();
        return true;
    });
    for (const Ref<BallCtrl>& ball : around) AddAimBall(ball);
}

void AimMarkers::AddAimBall(const Ref<BallCtrl>& ball) {
    if (!ball || std::ranges::find(_aimed, ball) != _aimed.end()) return;
    _aimed.push_back(ball);
    ball->Aimed();
}

void AimMarkers::CancelAimBall() {
    if (_target >= 0) OnAimChange(-1);
    _skillCells.clear();
    BreatheAimBall({});
    _removeColor = EColorType::None;
}

void AimMarkers::LockedAim() {
    for (const Ref<BallCtrl>& ball : _aimed) {
        if (ball) ball->LockedAim();
    }
    _aimed.clear();
    CancelAimBall();
}
