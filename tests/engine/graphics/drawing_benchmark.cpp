// Frame time of rotated sprites from one atlas page, compared with bare SDL2. Software GL, 720 x 1280.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "core/game_theme.h"
#include "engine/graphics/image.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/picture_cache.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "support/baked_assets.h"

namespace {

constexpr int Width = 720, Height = 1280, PageSide = 1024, Balls = 64;
constexpr float BallSide = 65;

std::vector<uint8_t> MakePage() {  // eight rows of eight balls with soft edges
    std::vector<uint8_t> page(size_t(PageSide * PageSide * 4));
    for (int y = 0; y < PageSide; y++) {
        for (int x = 0; x < PageSide; x++) {
            const float away = std::hypot(float(x % 128) - 64, float(y % 128) - 64);
            const float alpha = std::clamp(49 - away, 0.f, 1.f);
            uint8_t* pixel = &page[size_t(y * PageSide + x) * 4];
            pixel[0] = uint8_t(alpha * float(x / 4 % 256));
            pixel[1] = uint8_t(alpha * float(y / 4 % 256));
            pixel[2] = uint8_t(alpha * 99);
            pixel[3] = uint8_t(alpha * 255);
        }
    }
    return page;
}

struct Ball {
    int picture;
    Point corner;
    float turn;
};
Ball BallAt(int i, int frame) {
    return {i % Balls, {float(i * 37 % (Width - 60)), float(i * 91 % (Height - 60))}, float(i * 7 + frame)};
}

template <class Frame>
double BestOf(int frames, Frame&& frame) {  // milliseconds
    double best = 1e9;
    for (int i = 0; i < frames; i++) {
        const auto start = std::chrono::steady_clock::now();
        frame(i);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        best = std::min(best, time.count());
    }
    return best;
}

double BareSdl(int balls, int frames) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, Width, Height, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    SDL_Texture* page =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, PageSide, PageSide);
    SDL_UpdateTexture(page, nullptr, MakePage().data(), PageSide * 4);
    SDL_SetTextureBlendMode(page, SDL_BLENDMODE_BLEND);
    const double time = BestOf(frames, [&](int frame) {
        SDL_SetRenderDrawColor(renderer, 141, 122, 166, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < balls; i++) {
            const Ball ball = BallAt(i, frame);
            const SDL_Rect from = {ball.picture % 8 * 128 + 15, ball.picture / 8 * 128 + 15, 98, 98};
            const SDL_FRect to = {ball.corner.x, ball.corner.y, BallSide, BallSide};
            SDL_RenderCopyExF(renderer, page, &from, &to, ball.turn, nullptr, SDL_FLIP_NONE);
        }
        SDL_RenderPresent(renderer);
        uint32_t pixel = 0;
        const SDL_Rect one = {0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);  // waits for the GPU
    });
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return time;
}

double DrawListOnly(int balls, int frames) {
    const auto renderer = Renderer::Open({"", Width, Height, false});
    const int page = renderer->AddTexture(Renderer::Format::Color, PageSide, PageSide);
    renderer->SetPixels(page, 0, 0, 0, PageSide, PageSide, MakePage().data());
    DrawList list;
    return BestOf(frames, [&](int frame) {
        list.Begin({Width, Height});
        for (int i = 0; i < balls; i++) {
            const Ball ball = BallAt(i, frame);
            const float left = float(ball.picture % 8 * 128 + 15) / PageSide,
                        top = float(ball.picture / 8 * 128 + 15) / PageSide;
            const Matrix matrix = TransformMatrix(ball.corner + Point{BallSide / 2, BallSide / 2}, ball.turn);
            list.AddPicture(matrix, {page, left, top, left + 98.f / PageSide, top + 98.f / PageSide},
                            {-BallSide / 2, -BallSide / 2, BallSide, BallSide}, {});
        }
        renderer->Draw(DrawData::Of(list), Rgb(0x8d7aa6), {});
        renderer->Finish();
    });
}

// The same as scene nodes, rotated every frame; alternately without and with 40 static labels.
struct WithoutAndWith {
    double without = 1e9, with = 1e9;
};
void SceneNodes(int balls, int frames, WithoutAndWith& best) {
    const BakedAssets baked;
    const auto renderer = Renderer::Open({"", Width, Height, false});
    World::SetScreenPixels({Width, Height});
    Painter::SetRenderer(renderer.get());
    const Picture colors[] = {"board/ball-red", "board/ball-green", "board/ball-blue", "board/ball-orange"};
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < balls; i++) {
        const Ball ball = BallAt(i, 0);
        const Point middle = ball.corner + Point{BallSide - Width, BallSide - Height} / 2;
        const Ref<Node> node = Node::Make("ball", World::Scene(), middle * 1.5f);
        node->SetSize({BallSide * 1.5f, BallSide * 1.5f});
        node->Add<Sprite>()->fields.picture = colors[ball.picture % 4];
        nodes.push_back(node);
    }
    const Ref<Node> labels = Node::Make("labels", World::Scene());
    for (int i = 0; i < 40; i++) {
        const Ref<Node> node = Node::Make("label", labels, {float(i % 4 * 260 - 390), float(i / 4 * 180 - 800)});
        node->SetSize({250, 60});
        const Ref<Text> text = node->Add<Text>();
        text->fields.text = "Label " + std::to_string(i);
        text->fields.style = i % 2 ? TextStyle::Pop : TextStyle::Ink;
    }
    // Frames before the textures and glyphs exist draw nothing, and would be the fastest.
    do {
        World::RunFrame(0.01);
    } while (PictureCache::Get().Finish(*renderer) || Painter::LastFrame().letters > 0);
    for (int frame = 0; frame < frames; frame++) {
        for (const bool shown : {false, true}) {
            labels->SetOn(shown);
            const double time = BestOf(1, [&](int) {
                for (int i = 0; i < balls; i++) nodes[size_t(i)]->SetRotation(-BallAt(i, frame).turn);
                World::RunFrame(0.01);
                renderer->Finish();
            });
            double& sofar = shown ? best.with : best.without;
            sofar = std::min(sofar, time);
        }
    }
    World::Reset();
    Painter::SetRenderer(nullptr);
}

void TurnedSprites(benchmark::State& state) {
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    const int balls = int(state.range(0));
    double bare = 1e9, list = 1e9;
    WithoutAndWith nodes;
    for (auto _ : state) {
        bare = std::min(bare, BareSdl(balls, 20));
        list = std::min(list, DrawListOnly(balls, 20));
        SceneNodes(balls, 20, nodes);
    }
    state.counters["1 SDL2 ms"] = bare;
    state.counters["2 without nodes"] = list / bare;
    state.counters["3 as nodes"] = nodes.without / bare;
    state.counters["4 and 40 labels"] = nodes.with / bare;
}
BENCHMARK(TurnedSprites)->Arg(1000)->Arg(5000)->Iterations(4)->Unit(benchmark::kMillisecond);

}  // namespace
