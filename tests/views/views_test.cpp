// Checks of all that stands in content/views.
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <array>
#include <cstdio>
#include <filesystem>

#include "core/vl_language.h"
#include "engine/assets/template.h"
#include "engine/data/value.h"
#include "engine/platform/files.h"
#include "engine/scene/layout.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"

namespace {

std::vector<std::string> GameTemplates() {
    const std::filesystem::path folder = ProgramFolders().assets + "/views";
    std::vector<std::string> keys;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string key = entry.path().lexically_relative(folder).replace_extension();
        if (entry.path().extension() == ".json" && !key.starts_with("clips/")) keys.push_back(key);
    }
    return keys;
}

// Any error in the log fails this test.
TEST(GameViews, AreSound) {
    const auto keys = GameTemplates();
    EXPECT_GT(keys.size(), 500);
    for (const std::string& key : keys) EXPECT_TRUE(Template::Find(key));
    std::string missing;
    for (const auto& [name, key] : Template::MissingClasses()) missing += " " + name;
    if (!missing.empty()) printf("note: classes that templates name and the program lacks:%s\n", missing.c_str());
}

struct PlacedNode {
    const Node* node;
    bool counts;  // members of a row that are off have no place in it
    std::array<Point, 2> corners;
};

void CollectPlaces(const Node& node, bool counts, std::vector<PlacedNode>& places) {
    const Box box = node.LocalBox();
    const Matrix& matrix = node.ToWorld();
    places.push_back({&node, counts, {Transform(matrix, {box.x, box.Top()}), Transform(matrix, {box.Right(), box.y})}});
    const bool isGroup(node.Get<LayoutGroup>());
    for (const Node* child = node.FirstChild(); child; child = child->Next()) {
        CollectPlaces(*child, counts && !(isGroup && !child->IsOn()), places);
    }
}

// The tools that show templates to those who write them must put everything where the game does.
TEST(GameViews, StandWhereThePreviewPutsThem) {
    SetWords([](const std::string& key) { return VLLocalizedString::Localized(key, "BubbleText/BubbleText.xml"); });
    std::string command = "node " + ProgramFolders().assets + "/../../tools/views/boxes.mjs";
    for (const std::string& key : GameTemplates()) {
        if (!key.starts_with("effects/")) command += " '" + key + "'";
    }
    FILE* preview = popen(command.c_str(), "r");
    std::string text;
    for (int letter; (letter = getc(preview)) != EOF;) text += char(letter);
    ASSERT_EQ(pclose(preview), 0);
    const Value views = ParseJson(text);
    EXPECT_GT(views.Size(), 300);
    const Ref<Node> screen = Node::Make("screen", World::Scene());
    screen->SetSize({1080, 1920});
    screen->SetOn(false);  // no hook is called
    for (const auto& [key, expected] : views.Members()) {
        std::vector<PlacedNode> found;
        CollectPlaces(*Template::Find(key)->Copy(screen), true, found);
        ASSERT_EQ(found.size(), expected.Size()) << key;
        for (size_t i = 0; i < 2 * found.size(); i++) {
            const auto& [node, counts, corners] = found[i / 2];
            const Value& corner = expected[i / 2][i % 2];
            const Point wanted = {float(corner[0].Real()) - 540, 960 - float(corner[1].Real())};
            if (!counts || Distance(corners[i % 2], wanted) < 1) continue;
            ADD_FAILURE() << fmt::format("{}: {}, {} and not {}, {}", node->Path(), corners[i % 2].x, corners[i % 2].y,
                                         wanted.x, wanted.y);
        }
    }
    World::Reset();
}

}  // namespace
