#include <benchmark/benchmark.h>

#include "engine/scene/routine.h"
#include "engine/scene/world.h"

namespace {

void MakeAndFreeNodes(benchmark::State& state) {
    for (auto _ : state) {
        for (int i = 0; i < 10'000; i++) Node::Make("node", World::Scene());
        for (Node* child = World::Scene()->FirstChild(); child;) {
            Node* next = child->Next();
            child->Destroy();
            child = next;
        }
        World::RunFrame(0.01);
    }
    World::Reset();
}
BENCHMARK(MakeAndFreeNodes)->Unit(benchmark::kMillisecond);

struct Waiter : Component {
    Routine Wait() {
        while (true) co_await NextFrame();
    }
};

void ResumeRoutines(benchmark::State& state) {
    const Ref<Waiter> waiter = World::Scene()->Add<Waiter>();
    World::RunFrame(0);
    for (int i = 0; i < 10'000; i++) waiter->Run(waiter->Wait());
    for (auto _ : state) World::RunFrame(0.01);
    World::Reset();
}
BENCHMARK(ResumeRoutines)->Unit(benchmark::kMillisecond);

}  // namespace
