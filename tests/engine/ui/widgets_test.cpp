#include <fmt/core.h>

#include "engine/ui/button.h"
#include "engine/ui/choice.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "support/baked_assets.h"
#include "support/touch_test.h"

namespace {

class Widgets : public TouchTest {
    const BakedAssets _fonts;
};

TEST_F(Widgets, OfAGroupOneToggleIsOn) {
    std::string calls;
    std::vector<Ref<Toggle>> toggles;
    for (int i = 0; i < 3; i++) {
        const Ref<Node> node = MakeBox("toggle", scene, {float(i) * 200, 0}, {100, 100});
        Node::Make("On", node);
        toggles.push_back(node->Add<Toggle>());
        toggles[size_t(i)]->fields.group = i < 2 ? "tabs" : "";
        toggles[size_t(i)]->onChange.Add([&calls, i](bool on) { calls += fmt::format("{}{} ", i, on ? '+' : '-'); });
    }
    EXPECT_FALSE(toggles[0]->node->Find("On")->IsOn());
    Tap({0, 0});
    Tap({0, 0});  // stays on
    EXPECT_TRUE(toggles[0]->node->Find("On")->IsOn());
    Tap({200, 0});
    EXPECT_FALSE(toggles[0]->IsOn());
    Tap({400, 0});
    Tap({400, 0});
    toggles[1]->SetOn(false);
    EXPECT_EQ(calls, "0+ 0- 1+ 2+ 2- 1- ");
}

TEST_F(Widgets, AnInputTakesWhatIsTyped) {
    const Ref<Node> node = MakeBox("name", scene, {0, 0}, {400, 100});
    Node::Make("Text", node)->Add<Text>()->fields.text = "Zoë";
    const Ref<Node> placeholder = Node::Make("Placeholder", node);
    const Ref<TextInput> input = node->Add<TextInput>();
    std::string told;
    input->fields.max = 5;
    input->onChange.Add([&](const std::string& words) { told += words + " "; });
    input->onEndEdit.Add([&](const std::string& words) { told += "end " + words; });
    input->onLetter = [](const std::string&, char32_t letter) { return letter == U'😀' ? 0 : letter; };
    const auto type = [](const char* text) {
        SendInput({.kind = InputEvent::Text, .text = text});
        RunFrames(1);
    };
    type("x");
    EXPECT_EQ(told, "");  // not editing yet
    Tap({0, 0});
    EXPECT_TRUE(IsTextWanted());
    type("😀é\bабвг");
    EXPECT_EQ(told, "Zoëé Zoë Zoëа Zoëаб ");
    EXPECT_EQ(node->Find("Text")->Get<Text>()->Words(), "Zoëаб");
    told.clear();
    type("\b\b\b\b\b\b");
    EXPECT_TRUE(placeholder->IsOn());
    told.clear();
    Press({0, 500});
    EXPECT_EQ(told, "end ");
    EXPECT_FALSE(IsTextWanted());
}

TEST_F(Widgets, AChoiceListsItsOptionsAndChangesOnlyWhenOneIsTaken) {
    const Ref<Node> node = MakeBox("choice", scene, {0, 0}, {400, 100});
    const Ref<Text> label = Node::Make("Label", node)->Add<Text>();
    const Ref<Choice> choice = node->Add<Choice>();
    choice->fields.options = {"One", "Two"};
    choice->Select(-1);
    EXPECT_EQ(label->Words(), "");
    std::string told;
    choice->onChange.Add([&](int place) { told += fmt::format("{} {} ", place, label->Words()); });
    for (const float y : {-200.f, 500.f, -100.f}) {  // the second option, beside the list, the first
        Tap({0, 0});
        ASSERT_TRUE(node->Find("List/Two"));
        Tap({0, y});
        EXPECT_FALSE(node->Find("List"));
    }
    EXPECT_EQ(told, "1 Two 0 One ");
}

class Lists : public Widgets {
protected:
    Lists() {
        Placement top;
        top.anchor = {{0.5f, 1}, true, false};
        top.pivot = {0.5f, 1};
        top.hasSize = true;
        top.size = {0, 1000};
        content->SetPlacement(top);
        scroll = list->Add<Scroll>();
        RunFrames(1);
    }
    const Ref<Node> list = MakeBox("list", scene, {0, 0}, {300, 400});
    const Ref<Node> viewport = MakeBox("Viewport", list, {0, 0}, {300, 400});
    const Ref<Node> content = Node::Make("Content", viewport);
    Ref<Scroll> scroll;
};

TEST_F(Lists, FollowTheFingerGlideAndComeToRestWithinTheirRange) {
    int calls = 0;
    scroll->onScroll.Add([&](Point) { calls++; });
    EXPECT_EQ(scroll->NormalizedPosition().y, 1);
    Press({0, 0});
    MoveTo({30, 120});
    EXPECT_NEAR(Distance(content->Position(), {0, 300}), 0, 1);  // without the slop, and only along its axis
    EXPECT_EQ(calls, 1);
    Release({30, 120});
    RunFrames(3);
    EXPECT_GT(content->Position().y, 330);
    EXPECT_LT(scroll->NormalizedPosition().y, 0.8f);
    RunFrames(100);
    const Point rest = content->Position();
    calls = 0;
    RunFrames(3);
    EXPECT_EQ(content->Position(), rest);
    EXPECT_EQ(calls, 0);
    Press({0, 0});
    MoveTo({0, 3000});
    EXPECT_LT(scroll->NormalizedPosition().y, 0);
    Release({0, 3000});
    RunFrames(100);
    EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 0);
    scroll->SetNormalizedPosition({0, 0.25f});
    EXPECT_FLOAT_EQ(content->Position().y, 200 + 450);
}

TEST_F(Lists, ATouchThatStopsTheGlideIsNoClick) {
    int clicks = 0;
    const Ref<Button> button = MakeBox("row", content, {0, 0}, {300, 1000})->Add<Button>();
    button->onClick.Add([&] { clicks++; });
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
    Press({0, 0});
    MoveTo({0, 100});
    Release({0, 200});
    RunFrames(1);
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
    Tap({0, 0});
    EXPECT_EQ(clicks, 2);
}

TEST_F(Lists, ContentThatFitsDoesNotScroll) {
    content->SetSize({0, 100});
    Press({0, 0});
    MoveTo({0, -150});
    EXPECT_EQ(scroll->NormalizedPosition().y, 1);
    EXPECT_EQ(content->Position().y, 200);
    Release({0, -150});
}

}  // namespace
