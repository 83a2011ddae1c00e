#include "shooting/draw_line.h"

#include <algorithm>

#include "assets/res_mgr.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "engine/assets/assets.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/ui/pointer.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "shooting/effect_define.h"
#include "shooting/scene_board.h"
#include "ui/popups/popup_touch.h"

namespace {

const Registered<DrawLine> DrawLineClass("DrawLine");

constexpr float SteepestUp = 0.5f;  // cosine: 60 degrees to both sides
constexpr float MostLean = 14;
constexpr float SameDirection = 1e-10f;  // squared
constexpr float LineDepth = 6;
constexpr int AnyColor = 4, Blocked = 5;

// Two points tell whether the board has moved or turned.
std::array<Point, 2> BoardPose() {
    const Matrix& board = CreateBall::Instance->GetBallParent()->ToWorld();
    return {Transform(board, {}), Transform(board, {100, 0})};
}

}  // namespace

void DrawLine::OnCreate() {
    if (Instance) return;
    Instance = this;
    SetMultiTouch(false);
}

void DrawLine::OnDestroy() {
    SetMultiTouch(true);
}

// Creates all aim visuals up front, so that the first aim doesn't stutter.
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

// --- Touch input

void DrawLine::OnFrame() {
    const GameTypeMgr& game = GameTypeMgr::Instance();
    const StandbyState busy = game.CurStandby();
    const bool isFree = busy == StandbyState::Normal || busy == StandbyState::DrawLine;
    if (game.GameState() != GameState::Playing || !isFree || !EventSystem::TakesTouches()) return;
    const Touch* touch = GameInput().First();
    if (!touch || BelongsToPopup(*touch) || !Host().IsUseFuction(GuideSwitch::Launch)) return;
    if (touch->phase == TouchPhase::Began || touch->phase == TouchPhase::Ended) {
        if (IsOverUi(*touch)) return OnCancleLaunch();
        if (touch->phase == TouchPhase::Ended) return StartFlyBall();
        _touchBegin = true;
    } else if (!_touchBegin && touch->IsDown()) {
        _touchBegin = !IsOverUi(*touch);  // the touch may have slid off a button
    }
    if (!_touchBegin) return;
    const Point way = touch->position - BornBoxCtrl::Instance->LaunchBallPos();
    const Point direction = Normalized(way);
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

// A flower keeps rotating while the touch holds still.
void DrawLine::FollowBoard() {
    if (_curPrefabIndex >= 0 && BoardPose() != _tracedBoard) UpdateDrawLine(_oldDirection);
}

AimPath DrawLine::Trace(Point direction) const {
    return TraceInScene(BornBoxCtrl::Instance->LaunchBallPos(), direction);
}

void DrawLine::UpdateDrawLine(Point direction) {
    if (_curPrefabIndex < 0) {
        GameTypeMgr::Instance().AddStandbyState(StandbyState::DrawLine);
        OnAim(true);
    }
    CreateBall::Instance->InitTarget();
    _path = Trace(direction);
    if (_path.target >= 0) CreateBall::Instance->SetTargetIndex(_path.target);
    CheckPrefabChange();
    BornBoxCtrl::Instance->LeanTo(MostLean / 60 * DegreesOf({direction.y, -direction.x}));
    Draw();
    const std::array<Point, 2> board = BoardPose();
    _markers.Show(_path, std::exchange(_tracedBoard, board) != board);
}

void DrawLine::StartFlyBall() {
    if (!_touchBegin) return;
    FollowBoard();
    if (_curPrefabIndex >= 0 && _curPrefabIndex != Blocked) LaunchBall();
    OnCancleLaunch();
}

void DrawLine::LaunchBall() {
    if (!BallFlyCtrl::CanStart(_path) || !Host().IsComBallArriveGuide(_path.target)) return;
    const EColorType remove = _markers.SkillCacheColor();
    _markers.LockedAim();
    BallFlyCtrl::StartBall(_path, remove);
}

void DrawLine::OnCancleLaunch() {
    _touchBegin = false;
    if (_curPrefabIndex < 0) return;
    _markers.CancelAimBall();
    OnCancleLine();
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::DrawLine);
}

void DrawLine::OnCancleLine() {
    HideLine();
    _oldDirection = {};
    BornBoxCtrl::Instance->LeanTo(0);
    OnAim(false);
}

// --- The line

bool DrawLine::HasUseSkill() {
    return Model().BallSkill() != SkillType::None;
}

EColorType DrawLine::GetCurBallColor() {
    return BornBoxMgr::Instance().GetFirstBabyColor();
}

int DrawLine::GetPrefabIndex() const {
    if (!HasUseSkill()) return BubbleFactory::TypeToIndex(GetCurBallColor());
    const SkillType skill = Model().BallSkill();
    const bool needsTarget =
        skill == ColorSkills::AllColors || skill == SkillType::FourSkill || skill == SkillType::RemoveColor;
    return needsTarget && CreateBall::Instance->TargetIndex < 0 ? Blocked : AnyColor;
}

Picture DrawLine::GetCurBallLineMaterial() const {
    return ResMgr::GetLineMaterial(GetPrefabIndex());
}

Ref<Node> DrawLine::TryGetLineBegin(int look) const {
    return size_t(look) < _linesBegin.size() ? _linesBegin[size_t(look)] : nullptr;
}

Ref<Node> DrawLine::TryGetLineEnd(int look) const {
    return size_t(look) < _linesEnd.size() ? _linesEnd[size_t(look)] : nullptr;
}

void DrawLine::CheckPrefabChange() {
    const int look = GetPrefabIndex();
    if (look != _curPrefabIndex) HideLine();
    _curPrefabIndex = look;
}

bool DrawLine::IsShowEmptyPosLine() const {
    return _path.balloon && !HasUseSkill();
}

void DrawLine::Draw() {
    static std::array<Point, AimPath::MostPoints + 1> shown;
    const bool isCut = IsShowEmptyPosLine();
    const size_t count = isCut ? _path.balloon->place + 1 : _path.count;
    std::copy_n(_path.points.begin(), count, shown.begin());
    if (isCut) shown[count - 1] = _path.balloon->point;
    const bool hasTarget = !isCut && _path.target >= 0;
    std::optional<Point> target;
    if (hasTarget) target = CreateBall::Instance->GetSquareByIndex(_path.target);
    _line->SetPath({shown.data(), count}, GetCurBallLineMaterial(), target);
    _line->node->SetOn(true);
    SetStartDirection(shown[0]);
    SetEndDirection({shown.data(), count});
}

void DrawLine::SetStartDirection(Point first) {
    const Ref<Node> begin = GetBeginGo();
    begin->SetWorldPosition(first);
    begin->SetRotation(DegreesOf(_oldDirection) - 90);
    begin->SetOn(true);
}

void DrawLine::SetEndDirection(std::span<const Point> line) {
    PlaceEnd(*GetEndGo(), line);
}

void DrawLine::PlaceEnd(Node& end, std::span<const Point> line) {
    end.SetOn(line.size() > 1);
    if (line.size() < 2) return;
    const Point last = line.back(), before = line.end()[-2];
    end.SetWorldPosition(last);
    end.SetRotation(DegreesOf(before) - DegreesOf(last));  // as seen from the middle of the screen
}

void DrawLine::HideLine() {
    if (_curPrefabIndex < 0) return;
    _line->node->SetOn(false);
    TryGetLineBegin(_curPrefabIndex)->SetOn(false);
    TryGetLineEnd(_curPrefabIndex)->SetOn(false);
    _curPrefabIndex = -1;
}
