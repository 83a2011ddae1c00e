#include "engine/assets/template.h"

#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "support/asset_test.h"
#include "support/expect_log.h"

namespace {

struct Lamp : Component {
    struct Fields {
        std::string color = "white";
        int watts = 40;
        Ref<Node> shade;
        std::vector<Ref<Lamp>> others;
    } fields;
};
const Registered<Lamp> LampClass("TestLamp");

class Templates : public AssetTest {
protected:
    static void Write(const std::string& key, std::string_view text) { WriteAsset("views/" + key + ".json", text); }
};

TEST_F(Templates, PiecesAreChangedWhereTheyAreUsed) {
    Write("lamps/Lamp", R"({ // with a comment
        "size": [40, 80], "tag": "light", "TestLamp": {"watts": 60, "shade": "Shade"},
        "children": [
            {"name": "Shade", "at": [0, 30], "TestLamp": {"color": "red"}, "Text": {"key": "^on"}},
            {"name": "Foot", "TestLamp": {}}]
    })");
    Write("lamps/Room", R"({
        "TestLamp": {"others": ["Left", "Right/Hat"]},
        "children": [
            {"name": "Left", "use": "lamps/Lamp", "at": [-100, 0], "TestLamp": {"color": "blue"}},
            {"name": "Right", "use": "lamps/Lamp", "active": false, "turn": 5,
             "set": {"Shade": {"name": "Hat", "at": [0, 50], "TestLamp": {"watts": 5}, "Text": {"text": "off"}},
                     "Foot": {"TestLamp": null}},
             "children": [{"name": "Front", "anchor": "stretch-top", "alpha": 1}]}
        ]
    })");
    const Ref<Node> room = Template::Find("lamps/Room.prefab")->Copy(scene);
    EXPECT_EQ(room->Name(), "Room(Clone)");
    EXPECT_EQ(room->GetSize(), World::ScreenSize());
    const Ref<Node> left = room->Find("Left"), right = room->Find("Right"), hat = right->Find("Hat");
    const Ref<Lamp> lit = left->Get<Lamp>();
    EXPECT_EQ(lit->fields.color, "blue");
    EXPECT_EQ(lit->fields.watts, 60);
    EXPECT_EQ(lit->fields.shade, left->Find("Shade"));
    EXPECT_EQ(left->GetSize(), (Size{40, 80}));
    EXPECT_EQ(World::FindTagged("light"), left);
    EXPECT_FALSE(right->IsOn());
    EXPECT_EQ(right->Get<Lamp>()->fields.shade, hat);  // renamed by "set"
    EXPECT_EQ(hat->At(), (Point{0, 50}));
    EXPECT_EQ(hat->Get<Lamp>()->fields.color, "red");
    EXPECT_EQ(hat->Get<Lamp>()->fields.watts, 5);
    EXPECT_EQ(hat->Get<Text>()->Words(), "off");
    EXPECT_FALSE(right->Find("Foot")->Get<Lamp>());
    EXPECT_EQ(right->Find("Front")->SiblingIndex(), 2);
    EXPECT_TRUE(right->Find("Front")->fades);
    EXPECT_EQ(room->Get<Lamp>()->fields.others, (std::vector{lit, hat->Get<Lamp>()}));
}

TEST_F(Templates, ARootFillsTheScreenButNotAsAPiece) {
    Write("fill/Plain", "{}");
    Write("fill/Outer", R"({"use": "fill/Plain", "children": [{"name": "Inner", "use": "fill/Plain"}]})");
    const Ref<Node> outer = Template::Find("fill/Outer")->Copy(scene);
    EXPECT_EQ(outer->GetSize(), World::ScreenSize());
    EXPECT_EQ(outer->Find("Inner")->GetSize(), Size());
}

TEST_F(Templates, ErrorsAreLoggedAndTheRestIsBuilt) {
    Write("faults/Endless", R"({"children": [{"name": "Self", "use": "faults/Endless"}]})");
    struct {
        std::string text, message;
    } const cases[] = {
        {"{\n \"at\": [1, 2],\n \"size\": }", ": line 3: "},
        {R"({"children": [{"name": "Door", "children": [{}, {"sise": [1, 1]}]}]})",
         ": Door/#1: unknown field \"sise\""},
        {R"({"children": [{"name": "Door", "anchor": "middle"}]})", ": Door: \"anchor\" is not in its form"},
        {R"({"TestLamp": {"watts": "many"}})", ": TestLamp.watts is unknown or not in its form"},
        {R"({"TestLamp": {"shade": "Nowhere"}})", ": TestLamp.shade is unknown"},
        {R"({"set": {"Door/Handle": {"at": [0, 0]}}})", ": set: there is no \"Door/Handle\" inside"},
        {R"({"children": [{"use": "faults/None"}]})", ": #0: \"faults/None\" is no template"},
        {R"({"use": "faults/Endless"})", "Endless.json: Self: \"faults/Endless\" contains itself"},
    };
    int number = 0;
    for (const auto& [text, message] : cases) {
        const std::string key = "faults/" + std::to_string(number++);
        Write(key, text);
        const Ref<Template> found = Template::Find(key);
        EXPECT_TRUE(found->Copy(scene));
        EXPECT_TRUE(Logged(message)) << message;
    }
    EXPECT_TRUE(Template::Find("faults/0")->Root().Find("Broken"));
    EXPECT_FALSE(Template::Find("faults/None"));
    EXPECT_TRUE(Logged("there is no template \"faults/None\""));
}

TEST_F(Templates, UnusedOnesAreFreedAndRebuiltOnDemand) {
    Write("free/Piece", R"({"size": [1, 1]})");
    Write("free/View", R"({"use": "free/Piece"})");
    const Ref<Template> view = Template::Find("free/View"), piece = Template::Find("free/Piece");
    const Ref<Node> copy = view->Copy(scene);
    Template::FreeUnused([](const Template&) { return false; });
    EXPECT_FALSE(view);
    EXPECT_TRUE(piece);
    EXPECT_TRUE(copy);
    EXPECT_TRUE(Template::Find("free/View"));
}

}  // namespace
