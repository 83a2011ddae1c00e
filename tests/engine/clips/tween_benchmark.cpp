#include <benchmark/benchmark.h>

#include "engine/clips/tween.h"
#include "engine/scene/world.h"

namespace {

constexpr int Count = 10'000;

void MoveNodesByTweens(benchmark::State& state) {
    for (int i = 0; i < Count; i++) Move(Node::Make("node", World::Scene()), {float(i), 100}, 1e6);
    for (auto _ : state) World::RunFrame(0.01);
    World::Reset();
}
BENCHMARK(MoveNodesByTweens)->Unit(benchmark::kMillisecond);

void MoveNodesByHand(benchmark::State& state) {  // baseline without tweens
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < Count; i++) nodes.push_back(Node::Make("node", World::Scene()));
    float x = 0;
    for (auto _ : state) {
        x++;
        for (const Ref<Node>& node : nodes) node->SetPosition({x, 100});
        World::RunFrame(0.01);
    }
    World::Reset();
}
BENCHMARK(MoveNodesByHand)->Unit(benchmark::kMillisecond);

}  // namespace
