/*
 * Measures 10,000 rays per pass against a board of 500 round colliders in rows of eleven, fanned
 * out from a point below the board.
 */
#include <benchmark/benchmark.h>

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/scene/world.h"

namespace {

void CastRays(benchmark::State& state) {
    const Ref<Node> board = Node::Make("board", World::Scene());
    // The board stays off until its balls are complete, so they all start together and outside the
    // measured loop.
    board->SetOn(false);
    for (int i = 0; i < 500; i++) {
        const Ref<Node> ball = Node::Make("ball", board, {float(i % 11) * 98 - 490, float(i / 11) * 85});
        ball->SetSize({98, 98});
        ball->Add<BoxCollider>()->fields.shape = ColliderShape::Circle;
    }
    board->SetOn(true);
    Hit hit;
    for (auto _ : state) {
        for (int i = 0; i < 10'000; i++) {
            CastRay({0, -4.3f}, {float(i % 200) * 0.01f - 1, 1}, 100, AllLayers, {&hit, 1});
            benchmark::DoNotOptimize(hit);
        }
    }
    // The scene is shared, so the board is cleared away for whatever runs next.
    World::Reset();
}
BENCHMARK(CastRays)->Unit(benchmark::kMillisecond);

}  // namespace
