#include "devtools/aim.h"

#include <algorithm>
#include <cmath>

#include "balls/round_balls.h"
#include "board/grid/convert_coord.h"
#include "foundation/tables/game_modes.h"

namespace {

constexpr float Radius = ConvertCoord::Radius;
constexpr float BallRadius = Radius + 0.0005f;  // as in the template, so that no ray passes between two balls
constexpr float Wall = 4.9f, BottomY = -9.6f;
constexpr Point Launcher = {0, -4.3f};
constexpr float BuilderY = 9.336f, BoardY = -2.12f, RowScroll = 0.8487f, TopWall = -0.006f;
constexpr Point FlowerMiddle = {0, 2.97f};
constexpr float FlowerTop = 9.3f;
// Half extents of a bar. LongBar applies on a side whose neighbouring bar has a different rotation.
constexpr float BarThickness = 0.26f, BarLength = 0.59f, LongBar = 0.72f;

float DistanceToSegment(Point point, Point from, Point way) {
    return Distance(point, from + way * std::clamp(Dot(point - from, way) / Dot(way, way), 0.f, 1.f));
}

}  // namespace

Aim::Aim(const GameBase& board) : _board(board) {
    topThrowsBack = board.Level().gameMold == GameType::RotateMap;
    turned = GetRotateMapAngle(board);
    isLaser = IsContainSkill(board.BallSkill(), SkillType::LineLaser);
    _boardY = BuilderY + BoardY + float(board.CalculateMeshPos()) * RowScroll;
    _top = topThrowsBack ? FlowerTop : _boardY + TopWall;
    for (int index : board.OccupiedCells()) {
        if (board.GetBallBaseByIndex(index)->BubbleType() != BubbleType::RotateMapBall) continue;
        _flower = ConvertCoord::OffsetToMeshPoint(index);
    }
    for (int index : board.OccupiedCells()) {
        const BallBase* ball = board.GetBallBaseByIndex(index);
        const bool isBalloon = ball->BubbleType() == BubbleType::Empty && !ball->IsParcelElement();
        if (ball->IsGhost() && ball->ElementFettersType() == FettersType::None) continue;
        if (const auto* wall = dynamic_cast<const ReboundBall*>(ball)) {
            const float left = wall->NotSameReboundInSide(0) ? LongBar : BarLength;
            const float right = wall->NotSameReboundInSide(1) ? LongBar : BarLength;
            _bars.push_back({CellMiddle(index), wall->Degrees(), -left, right});
        } else {
            (isBalloon ? _balloons : _balls).push_back({CellMiddle(index), ball});
        }
    }
}

// --- AimBoard interface

Point Aim::CellMiddle(int cell) const {
    const auto [col, row] = ConvertCoord::OffsetToMeshPoint(cell);
    const float shift = row % 2 ? Radius : 0;
    if (!topThrowsBack) {
        return {-Wall + 2 * Radius * float(col) + shift, _boardY - ConvertCoord::RowHeight * float(row)};
    }
    const Point fromMiddle = {2 * Radius * float(col - _flower.col) + shift,
                              -ConvertCoord::RowHeight * float(row - _flower.row)};
    return Transform(TransformMatrix(FlowerMiddle, turned), fromMiddle);
}

bool Aim::CanLand(int cell) const {
    return cell >= 0 && _board.IsFree(cell);
}

int Aim::IsTouchLinkBall(Point point) const {
    const Point at = point - CellMiddle(0);
    const int pair = std::max(int(-at.y / (2 * ConvertCoord::RowHeight)), 0);
    const int near = ConvertCoord::GetOffsetCoord(std::clamp(int(at.x / (2 * Radius)), 0, 9), 2 * pair + 1);
    const int cell = _board.FreeCellBeside(near, point - CellMiddle(near));
    return _board.IsBallAdjacent(cell) ? cell : -1;
}

std::span<const AimHit> Aim::Cast(Point from, Point direction) {
    _hits.clear();
    _end = 1e9f;
    CastWalls(from, direction);
    CastBars(from, direction);
    if (isLaser) return _hits;
    CastDiscs(_balls, AimHit::Ball, from, direction);
    if (!_balloons.empty()) {
        const AimHit end = _hits.back();
        CastDiscs(_balloons, AimHit::Balloon, from, direction);
        _hits = {_hits.back(), end};
    }
    return _hits;
}

void Aim::AddHit(float distance, AimHit hit) {  // keeps only the nearest hit
    if (distance <= 1e-4f || distance >= _end) return;
    _end = distance;
    _hits.assign(1, hit);
}

void Aim::CastWalls(Point from, Point direction) {
    const auto [x, y] = direction;
    const auto at = [&](float distance) { return from + direction * distance; };
    if (std::abs(x) > 1e-6f) {
        const float distance = ((x > 0 ? Wall : -Wall) - from.x) / x;
        AddHit(distance, {AimHit::Side, at(distance), {x > 0 ? -1.f : 1.f, 0}});
    }
    if (std::abs(y) > 1e-6f) {
        const float distance = ((y > 0 ? _top : BottomY) - from.y) / y;
        AddHit(distance, {y > 0 ? AimHit::Top : AimHit::Bottom, at(distance), {0, -1}});
    }
}

void Aim::CastBars(Point from, Point direction) {
    for (const Bar& bar : _bars) {
        const Matrix into = TransformMatrix({}, -bar.turn);
        const Point start = TransformDirection(into, from - bar.middle), way = TransformDirection(into, direction);
        float enter = 0, leave = 1e9f;  // slab test against the bar's ends and sides
        Point normal;
        const auto cut = [&](float at, float speed, float low, float high, Point side) {
            if (std::abs(speed) < 1e-6f) {
                if (at < low || at > high) leave = -1;
                return;
            }
            const float near = ((speed > 0 ? low : high) - at) / speed, far = ((speed > 0 ? high : low) - at) / speed;
            if (near > enter) normal = speed > 0 ? -side : side;
            enter = std::max(enter, near);
            leave = std::min(leave, far);
        };
        cut(start.x, way.x, bar.left, bar.right, {1, 0});
        cut(start.y, way.y, -BarThickness, BarThickness, {0, 1});
        if (enter >= leave || normal == Point()) continue;
        AddHit(enter,
               {AimHit::Bar, from + direction * enter, TransformDirection(TransformMatrix({}, bar.turn), normal)});
    }
}

void Aim::CastDiscs(const std::vector<Disc>& discs, AimHit::What what, Point from, Point direction) {
    for (const Disc& disc : discs) {
        const float along = Dot(disc.middle - from, direction), off = Cross(disc.middle - from, direction);
        if (along <= 0 || std::abs(off) >= BallRadius) continue;
        const float distance = along - std::sqrt(BallRadius * BallRadius - off * off);
        AddHit(distance, {what, from + direction * distance, {}, disc.ball->Index(), disc.middle});
    }
}

// --- For the bot

AimPath Aim::Trace(float angle) {
    return InitSetLinePath(*this, Launcher, {std::sin(angle), std::cos(angle)});
}

std::vector<AimTarget> Aim::Targets(float stepDegrees, int maxBounces) {
    std::vector<AimTarget> targets;
    for (float degrees = -59.9f; degrees < 60; degrees += stepDegrees) {
        const float angle = degrees * float(M_PI / 180);
        const AimPath path = Trace(angle);
        if (!CanLand(path.target) || path.bounces > maxBounces) continue;
        const AimTarget target = {
            path.target, path.bounces, angle, path.touch, path.touchDirection, {}, path.balloon.has_value(), 0};
        const auto known = std::ranges::find(targets, target.cell, &AimTarget::cell);
        if (known == targets.end()) {
            targets.push_back(target);
        } else if (target.bounces < known->bounces) {
            *known = target;
        }
    }
    for (AimTarget& target : targets) {
        target.crossed = Crossed(target.cell, target.angle);
        target.turn = Turn(target);
    }
    return targets;
}

std::vector<int> Aim::Crossed(int target, float angle) {
    std::vector<int> cells;
    if (_balloons.empty()) return cells;
    AimPath path = Trace(angle);
    path.points[path.count - 1] = CellMiddle(target);
    for (size_t i = 1; i < path.count; i++) {
        const Point from = path.points[i - 1], way = path.points[i] - from;
        for (const Disc& disc : _balloons) {
            if (DistanceToSegment(disc.middle, from, way) < 2 * BallRadius) cells.push_back(disc.ball->Index());
        }
    }
    return cells;
}

float Aim::Turn(const AimTarget& target) const {
    const Point toMiddle = FlowerMiddle - target.touch;
    const float size = Length(toMiddle) * Length(target.touchDirection);
    return !topThrowsBack || size < 1e-4f ? 0 : -135 * Cross(toMiddle, target.touchDirection) / size;
}
