/*
 * Measures how long it takes to place the 5000 particles of one effect in the middle of its play.
 */
#include <benchmark/benchmark.h>

#include "engine/particles/particles.h"

namespace {

void PlaceParticles(benchmark::State& state) {
    ParticleEffect effect;
    effect.Read(ParseJson(R"({ "length": 1, "parts": [ { "picture": "fx/dot", "count": 5000, "speed": [100, 300],
        "drag": 2, "gravity": 800, "size": [20, 60], "turn": [0, 360], "spin": [-300, 300] } ] })"));
    std::vector<ParticleEffect::Particle> particles;
    for (auto _ : state) {
        // Show appends, so the vector is emptied first; clear keeps its capacity, and later passes
        // needn't grow it.
        particles.clear();
        effect.Show({.time = 0.5}, particles);
        benchmark::DoNotOptimize(particles.data());
    }
}
BENCHMARK(PlaceParticles)->Unit(benchmark::kMillisecond);

}  // namespace
