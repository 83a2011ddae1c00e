#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/graphics/drawable.h"
#include "engine/io/files.h"
#include "engine/scene/component.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"

namespace {

using Clock = std::chrono::steady_clock;

// A cold load, including reading and parsing. It must come first: the other benchmarks fill the cache.
void LoadPagesOfTheHome(benchmark::State& state) {
    const std::filesystem::path folder = ProgramFolders().assets + "/views";
    for (auto _ : state) {
        Template::Find("Scene/Main");
        for (const auto& entry : std::filesystem::directory_iterator(folder / "View")) {
            Template::Find("View/" + entry.path().stem().string());
        }
    }
}
BENCHMARK(LoadPagesOfTheHome)->Iterations(1)->Unit(benchmark::kMillisecond);

int CountNodes(const Node& node) {
    int count = 1;
    for (const Node* child = node.FirstChild(); child; child = child->Next()) count += CountNodes(*child);
    return count;
}

void Draw(const Node& node, DrawList& list) {
    if (!node.IsActive()) return;
    for (Component* c = node.FirstComponent(); c; c = c->Next()) {
        if (auto* drawable = dynamic_cast<Drawable*>(c)) drawable->Draw(list, node.ToWorld());
    }
    for (const Node* child = node.FirstChild(); child; child = child->Next()) Draw(*child, list);
}

// Instantiation, layout and draw list of a cached popup, without rendering.
void OpenPopup(benchmark::State& state, const char* key) {
    const Ref<Node> canvas = Node::Make("canvas", World::Scene());
    DrawList list;
    double best = 1;
    for (auto _ : state) {
        const auto start = Clock::now();
        const Ref<Node> popup = Assets::Make(key, canvas);
        list.Begin({1080, 1920});
        Draw(*popup, list);
        const std::chrono::duration<double> time = Clock::now() - start;
        state.SetIterationTime(time.count());
        best = std::min(best, time.count());
        state.counters["nodes"] = CountNodes(*popup);
        state.counters["texts"] = double(popup->GetAllBelow<Text>().size());
        popup->Destroy();
        World::RunFrame(0.01);
    }
    state.counters["best ms"] = best * 1000;
    World::Reset();
}
BENCHMARK_CAPTURE(OpenPopup, Settings, "View/SettingView")->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(OpenPopup, LevelsReady, "PopView/LevelsReady")->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
