#include "shooting/draw_line.h"

#include <algorithm>
#include <cmath>

#include "assets/res_mgr.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "engine/assets/assets.h"
#include "engine/physics/physics.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "shooting/effect_define.h"

namespace {

const Registered<DrawLine> DrawLineClass("DrawLine");

constexpr float SteepestUp = 0.5f;  // cosine: 60 degrees to both sides
constexpr float MostLean = 14;
constexpr float SameDirection = 1e-10f, SamePlace = 1e-10f;  // squared
constexpr float LineDepth = 6, RayLength = 100;
constexpr int AnyColor = 4, Blocked = 5;

// Two points tell whether the board has moved or turned.
std::array<Point, 2> BoardPlace() {
    const Matrix& board = CreateBall::Instance->GetBallParent()->ToWorld();
    return {Transform(board, {}), Transform(board, {100, 0})};
}

float Degrees(float y, float x) {
    return std::atan2(y, x) * float(180 / M_PI);
}

// The board as it stands in the scene.
class SceneBoard : public AimBoard {
public:
    SceneBoard() {
        const GameBase& board = Model();
        topThrowsBack = board.Level().gameMold == GameType::RotateMap;
        turned = GetRotateMapAngle(board);
        isLaser = IsContainSkill(board.BallSkill(), SkillType::LineLaser);
    }

    std::span<const AimHit> Cast(Point from, Point direction) override {
        static std::array<Hit, 20> hits;
        constexpr LayerMask walls = MaskOf(Layer::RayBorder);
        constexpr LayerMask all = walls | MaskOf(Layer::Ball) | MaskOf(Layer::EmptyBall);
        const size_t found = CastRay(from, direction, RayLength, isLaser ? walls : all, hits);
        size_t count = 0;
        for (size_t i = 0; i < found; i++) {
            if (const auto hit = Read(hits[i], from)) _hits[count++] = *hit;
        }
        return {_hits.data(), count};
    }
    Point CellMiddle(int cell) const override { return CreateBall::Instance->GetSquareByIndex(cell); }
    bool CanLand(int cell) const override { return Model().IsFree(cell); }
    int CellBesideBar(Point point) const override {
        const int cell = CreateBall::Instance->GetMeshIndexByPos(point);
        LogGame("IsTouchLinkBall: index={} pos=({:.2f}, {:.2f})", cell, point.x, point.y);
        return cell >= 0 && Model().IsBallAdjacent(cell) ? cell : -1;
    }

private:
    static std::optional<AimHit> Read(const Hit& hit, Point from) {
        if (hit.node->layer == Layer::EmptyBall) return AimHit{AimHit::Balloon, hit.point, {}};
        if (hit.node->layer == Layer::Ball) {
            const Ref<BallCtrl> ball = hit.node->Get<BallCtrl>();
            if (!ball || ball->IsLinePenetrate()) return {};
            return AimHit{AimHit::Ball, hit.point, {}, ball->GetBallIndex(), hit.node->WorldPosition()};
        }
        if (SquaredDistance(hit.point, from) < SamePlace) return {};
        if (hit.node->Tag() == "Ball") return AimHit{AimHit::Bar, hit.point, hit.normal};
        const std::string& name = hit.node->Name();
        if (name == "LeftRayBorder") return AimHit{AimHit::Side, hit.point, {1, 0}};
        if (name == "RightRayBorder") return AimHit{AimHit::Side, hit.point, {-1, 0}};
        if (name == "TopRayBorder") return AimHit{AimHit::Top, hit.point, {0, -1}};
        return AimHit{AimHit::Bottom, hit.point, {}};
    }
    std::array<AimHit, 20> _hits{};
};

}  // namespace

void DrawLine::OnCreate() {
    if (Instance) return;
    Instance = this;
    SetMultiTouch(false);
}

void DrawLine::OnDestroy() {
    SetMultiTouch(true);
}

// Everything that an aim shows is made now, since the first one must be as quick as all others.
void DrawLine::OnStart() {
    _markers.Prepare(_aimBallsTf);
    const Ref<Node> line = Assets::Make(EffectDefine::LineRdPrefabName, node);
    line->SetDepth(LineDepth);
    line->SetOn(false);
    _line = line->Get<AimDots>();
    for (size_t i = 0; i < _linesBegin.size(); i++) {
        _linesBegin[i] = Assets::Make(EffectDefine::SparkBeginPrefabsName[i], node);
        _linesEnd[i] = Assets::Make(EffectDefine::SparkEndPrefabsName[i], node);
        _linesBegin[i]->SetOn(false);
        _linesEnd[i]->SetOn(false);
    }
}

// --- The finger

void DrawLine::OnFrame() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const StandbyState busy = game.CurStandby();
    const bool isFree = busy == StandbyState::Normal || busy == StandbyState::DrawLine;
    if (game.GameState() != GameState::Playing || !isFree || !EventSystem::TakesTouches()) return;
    const Touch* touch = GameInput().First();
    if (!touch || !Hosts().level->IsUseFuction(GuideSwitch::Launch)) return;
    if (touch->phase == TouchPhase::Began || touch->phase == TouchPhase::Ended) {
        if (IsOverUi(*touch)) return OnCancleLaunch();
        if (touch->phase == TouchPhase::Ended) return StartFlyBall();
        _touchBegin = true;
    } else if (!_touchBegin && touch->IsDown()) {
        _touchBegin = !IsOverUi(*touch);  // it has slid down from a button
    }
    if (!_touchBegin) return;
    const Point way = touch->position - BornBoxCtrl::Instance->LaunchBallPos();
    const Point direction = Length(way) > 0 ? way / Length(way) : Point();
    if (direction.y < SteepestUp) return OnCancleLaunch();
    if (SquaredDistance(direction, _oldDirection) < SameDirection) return;
    _oldDirection = direction;
    UpdateDrawLine(direction);
}

void DrawLine::OnLateFrame() {
    if (_curPrefabIndex < 0) return;
    const Touch* touch = GameInput().First();
    if (!touch || !touch->IsDown()) return OnCancleLaunch();  // lifted while the level was busy
    FollowBoard();
}

// A flower goes on turning under a finger that holds still.
void DrawLine::FollowBoard() {
    if (_curPrefabIndex >= 0 && BoardPlace() != _tracedBoard) UpdateDrawLine(_oldDirection);
}

AimPath DrawLine::Trace(Point direction) const {
    SceneBoard board;
    return InitSetLinePath(board, BornBoxCtrl::Instance->LaunchBallPos(), direction);
}

void DrawLine::UpdateDrawLine(Point direction) {
    if (_curPrefabIndex < 0) {
        GameTypeMgr::Instance().AddStandbyState(StandbyState::DrawLine);
        OnAim(true);
    }
    _path = Trace(direction);
    CreateBall::Instance->TargetIndex = _path.target;
    BornBoxCtrl::Instance->LeanTo(MostLean / 60 * Degrees(-direction.x, direction.y));
    Draw();
    const std::array<Point, 2> board = BoardPlace();
    _markers.Show(_path, std::exchange(_tracedBoard, board) != board);
}

void DrawLine::StartFlyBall() {
    if (!_touchBegin) return;
    FollowBoard();
    const bool canStart = _curPrefabIndex >= 0 && _curPrefabIndex != Blocked && BallFlyCtrl::CanStart(_path);
    if (!canStart || !Hosts().level->IsComBallArriveGuide(_path.target)) return OnCancleLaunch();
    const EColorType remove = _markers.GetRemoveSkillColor();
    _markers.LockedAim();
    BallFlyCtrl::StartBall(_path, remove);
    OnCancleLaunch();
}

void DrawLine::OnCancleLaunch() {
    _touchBegin = false;
    if (_curPrefabIndex < 0) return;
    _markers.CancelAimBall();
    HideLine();
    _oldDirection = {};
    BornBoxCtrl::Instance->LeanTo(0);
    OnAim(false);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::DrawLine);
}

// --- The line

int DrawLine::GetPrefabIndex() const {
    const SkillType skill = Model().BallSkill();
    if (skill == SkillType::None) return EffectDefine::TypeToIndex(BornBoxMgr::Instance().GetFirstBabyColor());
    const bool needsTarget =
        skill == ColorSkills::AllColors || skill == SkillType::FourSkill || skill == SkillType::RemoveColor;
    return needsTarget && CreateBall::Instance->TargetIndex < 0 ? Blocked : AnyColor;
}

Picture DrawLine::GetCurBallLineMaterial() const {
    return ResMgr::GetLineMaterial(GetPrefabIndex());
}

void DrawLine::Draw() {
    const int look = GetPrefabIndex();
    if (look != _curPrefabIndex) HideLine();
    _curPrefabIndex = look;
    static std::array<Point, AimPath::MostPoints + 1> shown;
    const bool isCut = _path.balloon && Model().BallSkill() == SkillType::None;
    const size_t count = isCut ? _path.balloon->place + 1 : _path.count;
    std::copy_n(_path.points.begin(), count, shown.begin());
    if (isCut) shown[count - 1] = _path.balloon->point;
    const bool hasTarget = !isCut && _path.target >= 0;
    std::optional<Point> target;
    if (hasTarget) target = CreateBall::Instance->GetSquareByIndex(_path.target);
    _line->SetPath({shown.data(), count}, ResMgr::GetLineMaterial(look), target);
    _line->node->SetOn(true);
    const Ref<Node> begin = _linesBegin[size_t(look)], end = _linesEnd[size_t(look)];
    begin->SetWorldPosition(shown[0]);
    begin->SetTurn(Degrees(_oldDirection.y, _oldDirection.x) - 90);
    begin->SetOn(true);
    end->SetOn(count > 1);
    if (count < 2) return;
    const Point last = shown[count - 1], before = shown[count - 2];
    end->SetWorldPosition(last);
    end->SetTurn(Degrees(before.y, before.x) - Degrees(last.y, last.x));
}

void DrawLine::HideLine() {
    if (_curPrefabIndex < 0) return;
    _line->node->SetOn(false);
    _linesBegin[size_t(_curPrefabIndex)]->SetOn(false);
    _linesEnd[size_t(_curPrefabIndex)]->SetOn(false);
    _curPrefabIndex = -1;
}
