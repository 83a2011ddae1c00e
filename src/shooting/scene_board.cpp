#include "shooting/scene_board.h"

#include <algorithm>
#include <array>

#include "board/model.h"
#include "board/views/create_ball.h"
#include "core/game_theme.h"
#include "engine/physics/physics.h"
#include "engine/scene/registered.h"
#include "shooting/aim_wall.h"
#include "shooting/ball_fly_ctrl.h"

namespace {

const Registered<AimWall> AimWallClass("AimWall");

constexpr float SamePosition = 1e-10f;  // squared
constexpr float RayLength = 100;

class SceneBoard : public AimBoard {
public:
    SceneBoard() {
        const GameBase& board = Model();
        topThrowsBack = board.Level().gameMold == GameType::RotateMap;
        turned = GetRotateMapAngle(board);
        isLaser = BallFlyCtrl::IsRaySkillBall();
    }

    std::span<const AimHit> Cast(Point from, Point direction) override {
        static std::array<Hit, MostHits> hits;
        constexpr LayerMask walls = MaskOf(CollisionLayer::RayBorder);
        constexpr LayerMask all = walls | MaskOf(CollisionLayer::Ball) | MaskOf(CollisionLayer::EmptyBall);
        const size_t found = CastRay(from, direction, RayLength, isLaser ? walls : all, hits);
        size_t count = 0;
        for (size_t i = 0; i < found; i++) {
            if (const auto hit = Read(hits[i], from)) _hits[count++] = *hit;
        }
        return {_hits.data(), count};
    }
    Point CellMiddle(int cell) const override { return CreateBall::Instance->GetSquareByIndex(cell); }
    bool CanLand(int cell) const override { return Model().IsFree(cell); }
    int IsTouchLinkBall(Point point) const override {
        const int cell = CreateBall::Instance->GetMeshIndexByPos(point);
        LogGame("IsTouchLinkBall: index={} pos=({:.2f}, {:.2f})", cell, point.x, point.y);
        return cell >= 0 && Model().IsBallAdjacent(cell) ? cell : -1;
    }

private:
    static std::optional<AimHit> Read(const Hit& hit, Point from) {
        if (hit.node->collisionLayer == CollisionLayer::EmptyBall) return AimHit{AimHit::Balloon, hit.point, {}};
        if (hit.node->collisionLayer == CollisionLayer::Ball) {
            const Ref<BallCtrl> ball = hit.node->Get<BallCtrl>();
            if (!ball || ball->IsLinePenetrate()) return {};
            return AimHit{AimHit::Ball, hit.point, {}, ball->GetBallIndex(), hit.node->WorldPosition()};
        }
        if (SquaredDistance(hit.point, from) < SamePosition) return {};
        if (hit.node->Tag() == "Ball") return AimHit{AimHit::Bar, hit.point, hit.normal};
        const Ref<AimWall> wall = hit.node->Get<AimWall>();
        if (!wall) return {};
        static constexpr AimHit Walls[] = {// by WallSide
                                           {AimHit::Side, {}, {1, 0}},
                                           {AimHit::Side, {}, {-1, 0}},
                                           {AimHit::Top, {}, {0, -1}},
                                           {AimHit::Bottom}};
        AimHit result = Walls[size_t(wall->fields.side)];
        result.point = hit.point;
        return result;
    }
    static constexpr size_t MostHits = 128;  // balloons count too, and must not crowd out the ball behind them
    static inline std::array<AimHit, MostHits> _hits{};
};

}  // namespace

AimPath TraceInScene(Point from, Point direction) {
    SceneBoard board;
    return InitSetLinePath(board, from, direction);
}

void StartWipeLineSkill(Point from, Point direction, float reach, std::vector<int>& cells) {
    static std::array<Hit, 128> hits;
    cells.clear();
    const int first = Model().FirstScreenCell();
    for (const Point& side : BallWideLines(direction)) {
        const size_t count = CastRay(from + side, direction, reach, MaskOf(CollisionLayer::Ball), hits);
        for (size_t i = 0; i < count; i++) {
            const Ref<BallCtrl> ball = hits[i].node->Get<BallCtrl>();
            const int cell = ball ? ball->GetBallIndex() : -1;
            if (cell >= first && Model().IsHaveBallInIndex(cell) && std::ranges::find(cells, cell) == cells.end()) {
                cells.push_back(cell);
            }
        }
    }
}
