/*
 * Draws small scenes through a DrawList into a hidden 64 by 32 window and reads single pixels back
 * to compare them with known colors. SetUp opens the renderer, adds the textures and begins the
 * list; a test then records shapes, calls Draw and asks PixelAt. The list holds sizes and texture
 * numbers from the time of recording, so a resize needs a new Begin and a restart needs the
 * textures again.
 */
#include "engine/graphics/renderer.h"

#include <gtest/gtest.h>

#include <array>
#include <filesystem>

#include "support/expect_log.h"

namespace {

class RendererTest : public testing::TestWithParam<bool> {  // desktop OpenGL
protected:
    void SetUp() override {
        renderer = Renderer::Open({.width = 64, .height = 32, .visible = false, .desktop = GetParam()});
        // A fatal failure in SetUp makes GoogleTest skip the test body, so no test runs with a
        // null renderer.
        ASSERT_TRUE(renderer);
        AddTextures();
        list.Begin(renderer->Screen());
    }

    void AddTextures() {
        const uint8_t pixel[] = {255, 255, 255, 255};
        white = renderer->AddTexture(Renderer::Format::Color, 1, 1);
        renderer->SetPixels(white, 0, 0, 0, 1, 1, pixel);
        // Each row is 0, 0, 255, 255, so a glyph made of the whole page covers just its right
        // half.
        const std::array<uint8_t, 16> field = {0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255, 0, 0, 255, 255};
        page = renderer->AddTexture(Renderer::Format::Coverage, 4, 4);
        renderer->SetPixels(page, 0, 0, 0, 4, 4, field.data());
    }

    void Fill(const Box& box, const Color& color, bool additive = false) {
        list.AddPicture({}, {white}, box, {color, 0, {}, additive});
    }
    void Draw() { renderer->Draw(DrawData::Of(list), Rgb(0x204060), {page}); }
    unsigned PixelAt(int x, int y) {  // y up
        const Pixels pixels = renderer->Read();
        // Rows are stored from the top, so y is flipped: (4, 4) in 64 by 32 pixels is row 27,
        // pixel 27 * 64 + 4 = 1732, byte 6928.
        const uint8_t* p = &pixels.bytes[size_t((pixels.height - 1 - y) * pixels.width + x) * 4];
        return unsigned(p[0] << 16 | p[1] << 8 | p[2]);
    }

    std::unique_ptr<Renderer> renderer;
    DrawList list;
    int white = 0, page = 0;
};
INSTANTIATE_TEST_SUITE_P(Both, RendererTest, testing::Bool());

TEST_P(RendererTest, DrawsAllKindsOfThings) {
    Fill({0, 0, 8, 8}, Rgb(0xff8000));
    Fill({8, 0, 8, 8}, Rgb(0x0f0f0f), true);
    list.AddPicture({}, {white}, {16, 0, 8, 8}, {Rgb(0x00ff00), 1});
    list.BeginGroup();  // the lower one doesn't show through
    Fill({24, 0, 8, 8}, Rgb(0xff0000));
    Fill({24, 0, 8, 8}, Rgb(0x0000ff));
    list.EndGroup(0.5f);
    const std::array<Circle, 1> hole = {Circle{{36, 4}, 3}};
    list.AddHoles({}, {32, 0, 8, 8}, Rgb(0), hole);
    const std::array<GlyphQuad, 1> letter = {GlyphQuad{{0, 0, 0, 1, 1}, {40, 0, 8, 8}, 1, 0}};
    list.AddText({}, letter, Rgb(0xffffff));
    Draw();
    // The group shows blue at half strength: (0x60 + 0xff) / 2 rounds to 0xb0, and red stays at
    // 0x20 / 2 = 0x10. The glyph leaves the background at x 41 and is white at 46.
    const std::pair<Point, unsigned> expected[] = {{{4, 4}, 0xff8000},  {{12, 4}, 0x2f4f6f}, {{20, 4}, 0xc0a9cb},
                                                   {{28, 4}, 0x1020b0}, {{36, 4}, 0x204060}, {{32, 0}, 0x000000},
                                                   {{41, 4}, 0x204060}, {{46, 4}, 0xffffff}, {{60, 20}, 0x204060}};
    for (const auto& [at, color] : expected) EXPECT_EQ(PixelAt(int(at.x), int(at.y)), color) << at.x;
}

TEST_P(RendererTest, DrawsMoreThanIndicesCanCount) {
    // At four corners each, 17000 quads have 68000 corners, more than the 65536 values of a 16-bit
    // index.
    for (int i = 0; i < 17000; i++) Fill({0, 0, 1, 1}, Rgb(0x111111));
    Fill({8, 8, 8, 8}, Rgb(0xffffff));
    Draw();
    EXPECT_EQ(PixelAt(10, 10), 0xffffffu);
}

TEST_P(RendererTest, FollowsItsScreenAndLostContexts) {
    renderer->Resize(16, 100);
    list.Begin(renderer->Screen());
    Fill({0, 90, 16, 10}, Rgb(0xffffff));
    Draw();
    EXPECT_EQ(PixelAt(3, 95), 0xffffffu);

    const int starts = renderer->Starts();
    ASSERT_TRUE(renderer->Restart());
    EXPECT_NE(renderer->Starts(), starts);
    AddTextures();
    // The list isn't recorded again, so what was recorded before the restart has to draw with the
    // new textures.
    Draw();
    EXPECT_EQ(PixelAt(3, 95), 0xffffffu);
}

TEST_P(RendererTest, SavesPngOrSaysWhyNot) {
    Draw();
    const std::string file = std::filesystem::temp_directory_path() / "renderer-test.png";
    EXPECT_TRUE(renderer->SavePicture(file));
    EXPECT_GT(std::filesystem::file_size(file), 50u);
    std::filesystem::remove(file);
    EXPECT_FALSE(renderer->SavePicture("/nowhere/at/all.png"));
    EXPECT_TRUE(Logged("/nowhere/at/all.png"));
}

}  // namespace
