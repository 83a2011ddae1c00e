#include "engine/text/text.h"

#include "engine/text/distance_field.h"
#include "engine/text/text_layout.h"
#include "support/baked_assets.h"
#include "support/expect_log.h"
#include "support/scene_test.h"

namespace {

class TextTest : public SceneTest {
protected:
    TextTest() { Fonts::SetLanguage("En"); }
    ~TextTest() override { SetTranslator({}); }

    Ref<Text> Add(Size size = {}) {
        const Ref<Node> node = Node::Make("text", scene);
        if (size != Size()) node->SetSize(size);
        return node->Add<Text>();
    }
    static size_t LineCount(const TextLayout& layout) {  // only for text without raised glyphs
        size_t lines = 1;
        for (size_t i = 1; i < layout.glyphs.size(); i++)
            lines += layout.glyphs[i].pen.y < layout.glyphs[i - 1].pen.y - 1;
        return lines;
    }
    BakedAssets assets;
};

TEST_F(TextTest, WrapsThenShrinks) {
    const std::string words = "one two three four five six";
    const float width = LayOut({words, 100})->extent.width;
    struct Case {
        TextRequest text;
        float size;
        size_t lines;
        bool fits = true;
    };
    for (const Case& c :
         {Case{{words, 100, 1, 0, {width, 120}}, 100, 1}, Case{{words, 100, 2, 0, {width * 0.7f, 300}}, 100, 2},
          Case{{words, 100, 1, 0, {width * 0.8f, 120}}, 80, 1},
          Case{{words, 100, 2, 0, {width * 0.7f, 200}}, 86, 2},      // not high enough for two large ones
          Case{{words, 100, 2, 0.09f, {width * 0.9f, 231}}, 92, 2},  // nor for the outline
          Case{{words, 100, 1, 0, {width * 0.5f, 120}}, 50, 1, false},
          Case{{"one\ntwo three\nfour", 100, 3, 0, {width, 400}}, 100, 3}}) {
        const auto layout = LayOut(c.text);
        EXPECT_NEAR(layout->size, c.size, 1);
        EXPECT_EQ(LineCount(*layout), c.lines);
        EXPECT_EQ(layout->fits, c.fits);
        for (const Glyph& glyph : layout->glyphs) EXPECT_LT(std::abs(glyph.pen.x), c.text.box.width / 2 + 1);
    }
    EXPECT_TRUE(Logged("is too long"));
}

TEST_F(TextTest, LinesEndWithSentencesWhereThatFits) {
    const std::string words = "What a show! Ready for the next round?";
    const float width = LayOut({"Ready for the next round?", 100})->extent.width;
    for (const auto& [boxWidth, firstLine] : {std::pair(width, 12u), std::pair(width * 0.9f, 18u)}) {
        const auto layout = LayOut({words, 100, 2, 0, {boxWidth, 400}});
        ASSERT_EQ(LineCount(*layout), 2u);
        const float top = layout->glyphs[0].pen.y;
        EXPECT_EQ(std::ranges::count_if(layout->glyphs, [top](const Glyph& g) { return g.pen.y == top; }), firstLine);
    }
}

TEST_F(TextTest, EastAsianLinesEndAnywhereButBeforeAFullStop) {
    Fonts::SetLanguage("Zh");
    const auto layout = LayOut({"点点点点。点点", 100, 3, 0, {370, 400}});
    EXPECT_EQ(LineCount(*layout), 2u);
    EXPECT_LT(layout->glyphs[3].pen.y, layout->glyphs[2].pen.y);  // the fourth would fit the first line
    const auto words = LayOut({"点 Level 12点", 100, 3, 0, {300, 400}});
    EXPECT_EQ(LineCount(*words), 3u);  // none of them breaks
}

TEST_F(TextTest, JapaneseBreaksOnlyAtItsMarks) {
    Fonts::SetLanguage("Ja");
    const auto layout = LayOut({"お茶と\u200bいっしょに", 100, 3, 0, {560, 400}});
    ASSERT_EQ(LineCount(*layout), 2u);
    EXPECT_LT(layout->glyphs[3].pen.y, layout->glyphs[2].pen.y);  // six characters would fit the first line
    std::vector<Glyph> glyphs;
    EXPECT_FLOAT_EQ(Fonts::Shape("と\u200bい", glyphs), Fonts::Shape("とい", glyphs));
}

TEST_F(TextTest, EveryScriptHasAFont) {
    for (const char* language : {"En", "Ru", "Vi", "Th", "Ja", "Ko", "Zh", "Zht"}) {
        Fonts::SetLanguage(language);
        std::vector<Glyph> glyphs;
        Fonts::Shape("aДếก点한", glyphs);
        for (const Glyph& glyph : glyphs) EXPECT_NE(glyph.index, 0u) << language << " " << glyph.start;
    }
}

TEST_F(TextTest, DigitsKeepTheirOrderBesideAnyScript) {
    std::vector<Glyph> glyphs;
    Fonts::Shape("109.99 د.إ.", glyphs);
    ASSERT_GE(glyphs.size(), 6u);
    for (uint32_t i = 0; i < 6; i++) EXPECT_EQ(glyphs[i].start, i);
    EXPECT_FALSE(Fonts::CanDraw("109.99 د.إ."));
    EXPECT_TRUE(Fonts::CanDraw("12 345,67\u00a0€"));
}

TEST_F(TextTest, ThickenedFontsLeaveExclamationMarksToOthers) {
    Fonts::SetLanguage("Vi");
    std::vector<Glyph> glyphs;
    Fonts::Shape("i!i", glyphs);
    EXPECT_NE(glyphs[1].font, glyphs[0].font);
    EXPECT_EQ(glyphs[2].font, glyphs[0].font);
}

TEST_F(TextTest, NodesAreAsLargeAsTheirWords) {
    const Ref<Text> text = Add();
    text->SetText("one");
    const Size one = text->node->GetSize();
    text->SetText("one two");
    EXPECT_GT(text->node->GetSize().width, one.width * 1.5f);
    EXPECT_EQ(text->node->GetSize().height, one.height);
}

TEST_F(TextTest, KeysFollowTheLanguage) {
    SetTranslator([](const std::string& key, auto&) { return key == "^level" ? "Level {0} of {1}" : "hard"; });
    const Ref<Text> text = Add();
    text->SetKey("^level", {"12", "^mode"});
    EXPECT_EQ(text->Words(), "Level 12 of hard");
    const Ref<Node> off = text->node->Copy(scene);
    off->SetOn(false);
    RunFrames(1);
    const float width = text->node->GetSize().width;
    SetTranslator([](auto&, auto&) { return "{0}.\\n{x}"; });
    RunFrames(1);
    off->SetOn(true);
    EXPECT_EQ(text->Words(), "12.\n{x}");
    EXPECT_LT(text->node->GetSize().width, width);
    EXPECT_LT(off->GetSize().width, width);
}

TEST(DistanceField, IsHalfAtTheEdge) {
    GreyBitmap square = {160, 160, std::vector<uint8_t>(160 * 160)};
    for (int y = 40; y < 120; y++) std::fill_n(&square.pixels[size_t(y * 160 + 40)], 80, 255);
    const GreyBitmap field = MakeDistanceField(square, 10);
    const auto at = [&](int x, int y) { return int(field.pixels[size_t(y * 80 + x)]); };
    EXPECT_EQ(field.width, 80);
    EXPECT_EQ(at(40, 40), 255);
    EXPECT_EQ(at(0, 40), 0);
    EXPECT_NEAR(at(19, 40) + at(20, 40), 255, 3);
    EXPECT_LT(at(19, 40), at(20, 40));
}

}  // namespace
