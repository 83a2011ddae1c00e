#include "board/views/create_ball.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "assets/aab_util.h"
#include "board/grid/flower_layout.h"
#include "board/install.h"
#include "board/model.h"
#include "board/views/level_stage.h"
#include "board/views/view_kinds.h"
#include "core/device.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/tables/config_mgr.h"

namespace {

const Registered<CreateBall> CreateBallClass("CreateBall");

constexpr float Width = 2 * ConvertCoord::Radius * WorldUnit, Height = ConvertCoord::RowHeight * WorldUnit;
constexpr float RowScroll = 0.8487f, RestingY = -2.12f, Speed = 10;
constexpr double LongestSlide = 2;
constexpr float FlowerDistance = 13, FlowerHeight = 5.0922f;
constexpr float FlowerTop = 9.79f;  // y of the top wall on a rotating board

std::string PrefabOf(const BallConfig& config) {
    if (Device::ISLow() && !config.PrefabName.empty()) return "SpecialBall/" + config.PrefabName + "_Low.prefab";
    return config.Prefab().ends_with(".prefab") ? config.Prefab() : "Ball";
}

// Preloads the templates of the level's ball kinds during the scene transition.
Routine LoadKinds() {
    const auto level = ConfigMgr::Instance().LevelConf();
    if (!level) co_return;
    std::set<std::string> keys = {"Element"};
    for (const BubbleConf& cell : level->ChessList) {
        for (const int id : cell.Ids) {
            const BallConfig* config = BallConfMgr::Instance().GetBallConfig(id);
            if (config && config->Prefab().ends_with(".prefab")) keys.insert(PrefabOf(*config));
        }
    }
    const Loading<Template> load = Assets::LoadAll<Template>({keys.begin(), keys.end()});
    co_await load;
    for (const std::string& key : keys) AABUtil::LoadGamePrefab(key);  // keeps it cached
    load.Release();
}

}  // namespace

void CreateBall::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    _meshes = node->Parent();
    _balls = _meshes->Find("Ball");
    _staging = Node::Make("Workshop", node);
    _staging->SetOn(false);
}

void CreateBall::StartCreate() {
    GameBase& board = Model();
    if (IsRotateMap()) MakeFlowers();
    board.InitAllBallData();
    board.NewBallEvent.Add({this, &CreateBall::OnNewBall});
    for (int id = 0; BallBase* ball = board.GetMadeBall(id); id++) {
        const bool isLater = IsRotateMap() && FlowerLayout::FlowerOf(ball->Index()) > board.GetCurProgress();
        if (isLater || board.GetBallBaseByIndex(ball->Index()) == ball) ShowBall(*ball, ball->Index());
    }
    board.UpdateCurMaxOffset();
    if (!IsRotateMap()) _meshes->SetWorldPosition(CalculateMeshPos());
}

void CreateBall::MakeFlowers() {
    _meshes->Find("TopBorder")->SetWorldPosition({0, FlowerTop});
    _balls->SetY(RotateBoxY(0));
    for (const BubbleConf& cell : Model().Level().ChessList) {
        if (cell.Ids.empty() || cell.Ids[0] != FlowerLayout::FlowerId) continue;
        const size_t flower = _rotateParent.size();
        _rotateParent.push_back(
            Node::Make("balls" + std::to_string(flower), _balls, {0, FlowerDistance * WorldUnit * float(flower)}));
    }
}

float CreateBall::RotateBoxY(int flower) {
    return (FlowerHeight - FlowerDistance * float(flower)) * WorldUnit;
}

// --- Views

Ref<BallCtrl> CreateBall::ShowBall(BallBase& ball, int index) {
    const Ref<BallCtrl> view = CreateNewBallObject(ball, PositionOf(index).parent, GetSquareByIndex(index));
    if (view) LevelStage::Instance->AddBallCtrlList(index, view);
    return view;
}

void CreateBall::OnNewBall(BallBase& ball) {
    const Ref<BallCtrl> view = ShowBall(ball, ball.Index());
    if (!view) return;
    view->node->SetScale(0.2f);
    Scale(view->node, 1, 0.25).Ease(Ease::OutBack);
}

Ref<BallCtrl> CreateBall::CreateNewBallObject(BallBase& ball, Ref<Node> parent, Point position) {
    const Ref<Node> made = AABUtil::InstantiateGamePrefab(PrefabOf(ball.BallConfig()), _staging);
    if (!made) return nullptr;
    const Ref<BallCtrl> view = static_cast<BallCtrl*>(made->Add(*ViewKinds::OfBall(ball.BubbleType()).view).Get());
    const std::optional<Point> at = parent->FromWorld(position);
    made->SetPosition(at.value_or(Point()));
    made->SetParent(parent, Keep::Local);
    view->SetBallInfo(ball);
    return view;
}

Ref<ElementCtrl> CreateBall::CreateElementObject(ElementBase& element, BallCtrl& ball) {
    const Ref<Node> made = AABUtil::InstantiateGamePrefab("Element", _staging);
    if (!made) return nullptr;
    const BubbleType kind = element.GetElementType();
    const Ref<ElementCtrl> view = static_cast<ElementCtrl*>(made->Add(*ViewKinds::OfElement(kind).view).Get());
    made->SetName(std::string(NameOf(kind)) + "Element");
    made->SetDepth(-0.1f * float(element.ElemConfig().Layer));
    made->SetParent(ball.node, Keep::Local);
    view->SetElemInfo(element, ball);
    return view;
}

Ref<Node> CreateBall::PlaceOnBoard(const std::string& key, Point position) const {
    const Ref<Node> made = AABUtil::InstantiateGamePrefab(key, GetBallParent());
    if (made) made->SetWorldPosition(position);
    return made;
}

// --- Cells

Ref<Node> CreateBall::GetRotateParent(int flower) const {
    if (flower >= 0) return size_t(flower) < _rotateParent.size() ? _rotateParent[size_t(flower)] : nullptr;
    if (_rotateParent.empty()) return _balls;
    return _rotateParent[std::min(size_t(Model().GetCurProgress()), _rotateParent.size() - 1)];
}

CreateBall::CellPosition CreateBall::PositionOf(int index) const {
    if (IsRotateMap()) {
        const Ref<Node> flower = GetRotateParent(FlowerLayout::FlowerOf(index));
        return {flower ? flower : _balls, FlowerLayout::FromMiddle(index) * WorldUnit};
    }
    const MeshPoint cell = ConvertCoord::OffsetToMeshPoint(index);
    const float shift = cell.row % 2 ? Width / 2 : 0;
    return {_balls, node->Position() + Point{shift + Width * float(cell.col), -Height * float(cell.row)}};
}

Point CreateBall::GetSquareByIndex(int index) const {
    const CellPosition cell = PositionOf(index);
    return Transform(cell.parent->ToWorld(), cell.at) / WorldUnit;
}

int CreateBall::GetRotateMeshIndexByPos(Point at) const {
    const int rows = 2 * int(std::round(at.y / (2 * Height))), cols = int(std::round(at.x / Width));
    if (std::abs(rows) > 6 || std::abs(cols) > 7) return -1;
    const MeshPoint middle = FlowerLayout::MiddlePoint(Model().GetCurProgress());
    return FreeCellNear({middle.col + cols, middle.row - rows}, at);
}

int CreateBall::GetMeshIndexByPos(Point position) const {
    const std::optional<Point> at = GetBallParent()->FromWorld(position);
    if (!at) return -1;
    if (IsRotateMap()) return GetRotateMeshIndexByPos(*at);
    const Point from = node->Position();
    const int pair = std::max(int(std::floor((from.y - at->y) / (2 * Height))), 0);
    return FreeCellNear({std::clamp(int(std::floor((at->x - from.x) / Width)), 0, 9), 2 * pair + 1}, *at);
}

// `cell` is the estimate from a search over every second row.
int CreateBall::FreeCellNear(MeshPoint cell, Point at) const {
    const int near = ConvertCoord::GetOffsetCoord(cell.col, cell.row);
    return Model().FreeCellBeside(near, (at - PositionOf(near).at) / WorldUnit);
}

// --- Scrolling

Point MoveTowards(Point from, Point to, float step) {
    const float way = Distance(from, to);
    return way > step ? from + (to - from) * (step / way) : to;
}

Point CreateBall::CalculateMeshPos(std::optional<int> rows) const {
    if (IsRotateMap()) {
        const float last = FlowerDistance * float(std::max<size_t>(_rotateParent.size(), 1) - 1);
        return {0, _rotateParent.empty() ? 0 : last - FlowerHeight - RestingY};
    }
    return {0, float(rows ? *rows : Model().CalculateMeshPos()) * RowScroll + RestingY};
}

void CreateBall::MoveMeshes(Action then) {
    Model().UpdateCurMaxOffset();
    if (!_slide && _meshes->WorldPosition() == CalculateMeshPos()) return then();
    if (then) _moved.Add(std::move(then));
    if (!_slide) _slide = Run(Slide());
}

Routine CreateBall::Slide() {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::MeshesMove);
    const Point target = CalculateMeshPos();
    const double late = GameTime().now + LongestSlide;
    for (Point at = _meshes->WorldPosition(); at != target;) {
        at = GameTime().now < late ? MoveTowards(at, target, Speed * float(GameTime().delta)) : target;
        _meshes->SetWorldPosition(at);
        co_await NextFrame();
    }
    _slide = {};
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::MeshesMove);
    std::exchange(_moved, {})();
}

Routine LoadBallViews() {
    return LoadKinds();
}
