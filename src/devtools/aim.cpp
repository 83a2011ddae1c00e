#include "devtools/aim.h"

#include <cmath>

#include "board/convert_coord.h"
#include "level/upwards_game_mold.h"

namespace {

constexpr float Pi = 3.14159265f;
constexpr float Wall = 4.9f, ShootY = -4.3f, BottomY = -5.5f;
constexpr float BuilderY = 9.336f, BoardY = -2.12f, FlowerY = 2.97f, FlowerTop = 9.3f;
constexpr float Radius = ConvertCoord::Radius;

float Degrees(float radians) {
    return radians * 180 / Pi;
}

// Bounces turn a path by a degree towards the nearest diagonal.
float Drift(float degrees) {
    const float within = std::fmod(degrees + 360, 90.0f);
    if (within == 45) return degrees;
    return degrees + (within > 0 && within < 45 ? 1 : -1);
}

}  // namespace

Aim::Aim(const GameBase& board) : _board(board), _flower(board.Level().gameMold == GameType::RotateMap) {
    const std::unique_ptr<GameBase> measured = board.Copy();
    const float boardY = BuilderY + BoardY + float(measured->CalculateMeshPos()) * 0.8487f;
    _top = _flower ? FlowerTop : boardY + 0.45f;
    _turned = board.GetRotateMapAngle() * Pi / 180;
    int middle = -1;
    for (int index : board.OccupiedCells()) {
        if (board.GetBallBaseByIndex(index)->BubbleType() == BubbleType::RotateMapBall) middle = index;
    }
    const MeshPoint center = ConvertCoord::OffsetToMeshPoint(std::max(middle, 0));
    for (int index : board.OccupiedCells()) {
        const BallBase* ball = board.GetBallBaseByIndex(index);
        const auto [col, row] = ConvertCoord::OffsetToMeshPoint(index);
        const float shift = row % 2 ? Radius : 0;
        float x = -Wall + 2 * Radius * float(col) + shift, y = boardY - ConvertCoord::RowHeight * float(row);
        if (_flower) {
            const float fromX = 2 * Radius * float(col - center.col) + shift;
            const float fromY = -ConvertCoord::RowHeight * float(row - center.row);
            x = fromX * std::cos(_turned) - fromY * std::sin(_turned);
            y = FlowerY + fromX * std::sin(_turned) + fromY * std::cos(_turned);
        }
        if (ball->BubbleType() == BubbleType::Empty && !ball->IsParcelElement()) {
            _balloons.push_back({x, y, ball});
        } else if (ball->BubbleType() == BubbleType::ReboundBall) {
            _bars.push_back({x, y, ball});
        } else if (!ball->IsGhost() || ball->ElementFettersType() != FettersType::None) {
            _balls.push_back({x, y, ball});
        }
    }
}

bool Aim::CanLand(int cell) const {
    const BallBase* ball = _board.GetBallBaseByIndex(cell);
    return cell >= 0 && (!ball || ball->IsLaunchTarget());
}

int Aim::CellBeside(const Disc& disc, float x, float y) const {
    const float side = (std::atan2(y - disc.y, x - disc.x) - _turned) / (Pi / 3);
    const int nearest = int(std::floor(side + 0.5f));
    const std::array<int, 6> cells = ConvertCoord::Neighbors(disc.ball->Index());
    int cell = cells[size_t((nearest % 6 + 6) % 6)];
    if (!CanLand(cell)) cell = cells[size_t(((nearest + (side > float(nearest) ? 1 : -1)) % 6 + 6) % 6)];
    return CanLand(cell) ? cell : -1;
}

AimTarget Aim::Trace(float angle, int mostBounces) const {
    float x = 0, y = ShootY, toX = std::sin(angle), toY = std::cos(angle);
    const BallBase* from = nullptr;  // the bar that it comes from
    for (int bounces = 0; bounces <= mostBounces; bounces++) {
        float best = 1e9f;
        const Disc* hit = nullptr;
        for (const Disc& disc : _balls) {
            const float dx = disc.x - x, dy = disc.y - y, along = dx * toX + dy * toY;
            const float off = dx * dx + dy * dy - along * along;
            if (along <= 0 || off >= Radius * Radius) continue;
            const float distance = along - std::sqrt(Radius * Radius - off);
            if (distance >= best) continue;
            best = distance;
            hit = &disc;
        }
        float wall = std::abs(toX) > 1e-6f ? (toX > 0 ? Wall - x : -Wall - x) / toX : 1e9f;
        float normalX = 1, normalY = 0;
        const float vertical = toY > 0 ? (_top - y) / toY : toY < 0 ? (BottomY - y) / toY : 1e9f;
        if (vertical < wall) {
            wall = vertical;
            normalX = 0;
            normalY = 1;
        }
        const BallBase* bar = nullptr;
        for (const Disc& disc : _bars) {
            if (disc.ball == from) continue;
            constexpr float turns[] = {0, -Pi / 3, Pi / 3};
            const float turn = turns[std::min(std::max(disc.ball->BallConfig().Param(), 0), 2)];
            const float acrossX = -std::sin(turn), acrossY = std::cos(turn), speed = toX * acrossX + toY * acrossY;
            if (std::abs(speed) < 1e-6f) continue;
            const float distance = ((disc.x - x) * acrossX + (disc.y - y) * acrossY) / speed;
            if (distance <= 1e-3f || distance >= wall) continue;
            if (std::hypot(x + toX * distance - disc.x, y + toY * distance - disc.y) > 0.56f) continue;
            wall = distance;
            normalX = acrossX;
            normalY = acrossY;
            bar = disc.ball;
        }
        if (hit && best < wall) {
            x += toX * best;
            y += toY * best;
            return {CellBeside(*hit, x, y), bounces, angle, x, y, toX, toY};
        }
        x += toX * wall;
        y += toY * wall;
        if (!bar && normalY == 1) {
            if (toY < 0) return {};  // out at the bottom
            if (!_flower) {
                for (int col = 0; col < ConvertCoord::Columns(); col++) {
                    if (-Wall + 2 * Radius * float(col) + Radius <= x) continue;
                    return {CanLand(col) ? col : -1, bounces, angle, x, y, toX, toY};
                }
            }
        }
        from = bar;
        const float speed = toX * normalX + toY * normalY;
        const float turned =
            Drift(Degrees(std::atan2(toY - 2 * speed * normalY, toX - 2 * speed * normalX))) * Pi / 180;
        toX = std::cos(turned);
        toY = std::sin(turned);
    }
    return {};
}

std::vector<AimTarget> Aim::Targets(float stepDegrees, int mostBounces) const {
    std::vector<AimTarget> targets;
    for (float degrees = -59.9f; degrees < 60; degrees += stepDegrees) {
        const AimTarget target = Trace(degrees * Pi / 180, mostBounces);
        if (target.cell < 0) continue;
        const auto known = std::find_if(targets.begin(), targets.end(),
                                        [&](const AimTarget& other) { return other.cell == target.cell; });
        if (known == targets.end()) {
            targets.push_back(target);
        } else if (target.bounces < known->bounces) {
            *known = target;
        }
    }
    return targets;
}

std::vector<int> Aim::Crossed(const AimTarget& target) const {
    std::vector<int> cells;
    float x = 0, y = ShootY, toX = std::sin(target.angle), toY = std::cos(target.angle);
    for (int bounce = 0; bounce <= target.bounces && !_balloons.empty(); bounce++) {
        const bool last = bounce == target.bounces;
        const float length = last ? std::hypot(target.x - x, target.y - y) : (toX > 0 ? Wall - x : -Wall - x) / toX;
        for (const Disc& disc : _balloons) {
            const float dx = disc.x - x, dy = disc.y - y, along = dx * toX + dy * toY;
            const bool touches = dx * dx + dy * dy - along * along < 4 * Radius * Radius;
            if (along >= 0 && along <= length && touches) cells.push_back(disc.ball->Index());
        }
        x += toX * length;
        y += toY * length;
        toX = -toX;
    }
    return cells;
}

float Aim::Turn(const AimTarget& target) const {
    const float dx = -target.x, dy = FlowerY - target.y, distance = std::hypot(dx, dy);
    if (!_flower || distance < 1e-4f) return 0;
    return -135 * (dx * target.toY - dy * target.toX) / distance;
}
