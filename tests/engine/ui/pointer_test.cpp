#include "engine/ui/pointer.h"

#include <fmt/core.h>

#include "engine/scene/operation.h"
#include "engine/ui/button.h"
#include "support/expect_log.h"
#include "support/touch_test.h"

namespace {

std::string Trace;

void Say(const Component& who, const char* what, const PointerEvent& event) {
    Trace += who.node->Name() + "." + what;
    if (event.moved != Point()) Trace += fmt::format("({:.0f},{:.0f})", event.moved.x, event.moved.y);
    Trace += " ";
}

struct Cell : Component, PressRole, ClickRole, EnterRole {
    bool CatchesTouch(Point at) override { return node->LocalBox().Contains(at); }
    void OnPointerDown(const PointerEvent& event) override { Say(*this, "down", event); }
    void OnPointerUp(const PointerEvent& event) override { Say(*this, "up", event); }
    void OnPointerClick(const PointerEvent& event) override { Say(*this, "click", event); }
    void OnPointerEnter(const PointerEvent& event) override { Say(*this, "enter", event); }
};

struct Board : Component, DragRole {
    void OnBeginDrag(const PointerEvent& event) override { Say(*this, "begin", event); }
    void OnDrag(const PointerEvent& event) override { Say(*this, "drag", event); }
    void OnEndDrag(const PointerEvent& event) override { Say(*this, "end", event); }
    void OnFrame() override { Trace += "| "; }
};

class Pointer : public TouchTest {
protected:
    Pointer() {
        board->Add<Board>();
        for (float x : {-100.f, 0.f, 100.f}) {
            MakeBox(fmt::format("{}", 2 + x / 100), board, {x, 0}, {100, 100})->Add<Cell>();
        }
        Trace.clear();
    }
    static std::string Take() { return std::exchange(Trace, {}); }
    const Ref<Node> board = MakeBox("board", scene, {0, 0}, {300, 100});
};

TEST_F(Pointer, AClickEndsOnTheNodeOnWhichItBegan) {
    Tap({5, 5});
    EXPECT_EQ(Take(), "2.enter 2.down | 2.up 2.click | ");
    Press({45, 0});
    Release({55, 0});
    EXPECT_EQ(Take(), "2.enter 2.down | 3.enter(10,0) 2.up(10,0) | ");
    Tap({0, 300});
    EXPECT_EQ(Take(), "| | ");
}

TEST_F(Pointer, ADragTakesThePressAndTheClickAway) {
    Press({-60, 0});
    MoveTo({-45, 0});  // below the drag threshold
    EXPECT_EQ(Take(), "1.enter 1.down | 2.enter(15,0) | ");
    MoveTo({-35, 0});
    MoveTo({60, 0});
    EXPECT_EQ(Take(), "board.begin(5,0) 1.up(5,0) board.drag(5,0) | 3.enter(95,0) board.drag(95,0) | ");
    Release({60, 0});
    EXPECT_EQ(Take(), "board.end | ");
}

TEST_F(Pointer, AFlickWithinAFrameIsADragToo) {
    Press({0, 0});
    Release({120, 0});
    EXPECT_EQ(Take(),
              "2.enter 2.down | board.begin(100,0) 2.up(100,0) 3.enter(100,0) board.drag(100,0) board.end(120,0) | ");
}

TEST_F(Pointer, FingersAreFollowedEachForItself) {
    Press({-100, 0});
    Press({100, 0}, 1);
    Release({-100, 0});
    Release({100, 0}, 1);
    EXPECT_EQ(Take(), "1.enter 1.down | 3.enter 3.down | 1.up 1.click | 3.up 3.click | ");
}

TEST_F(Pointer, WhileInputIsOffNothingArrivesAndNothingStaysPressed) {
    const Ref<EventSystem> system = scene->Add<EventSystem>();
    Press({0, 0});
    MoveTo({50, 0});
    Take();
    system->SetEnabled(false);
    RunFrames(1);
    EXPECT_EQ(Take(), "board.end | ");
    MoveTo({60, 0});
    system->SetEnabled(true);
    MoveTo({90, 0});  // a cancelled touch stays cancelled
    Release({90, 0});
    EXPECT_EQ(Take(), "| | | ");
    Press({0, 0});
    Send(InputEvent::Cancel, {0, 0});
    RunFrames(1);
    EXPECT_EQ(Take(), "2.enter 2.down | 2.up | ");
}

TEST_F(Pointer, AModalNodeGetsTouchesEvenWhileInputIsOff) {
    const Ref<EventSystem> system = scene->Add<EventSystem>();
    system->SetEnabled(false);
    const Ref<Node> page = MakeBox("page", scene, {0, 300}, {100, 100});
    page->Add<Cell>();
    EventSystem::alone = page;
    EXPECT_FALSE(EventSystem::TakesTouches());
    Tap({0, 0});
    Tap({0, 300});
    EXPECT_EQ(Take(), "| | page.enter page.down | page.up page.click | ");
    page->Destroy();
    system->SetEnabled(true);
    Tap({0, 0});
    EXPECT_EQ(Take(), "2.enter 2.down | 2.up 2.click | ");
}

TEST_F(Pointer, HandlersMayDestroyWhatIsTouched) {
    struct Fragile : Cell {
        void OnPointerDown(const PointerEvent&) override { node->Parent()->Destroy(); }
    };
    MakeBox("fragile", board, {0, 0}, {100, 100})->Add<Fragile>();
    Press({0, 0});
    MoveTo({80, 0});
    Release({80, 0});
    EXPECT_EQ(Take(), "fragile.enter ");
}

TEST_F(Pointer, TheTopmostThatCatchesItIsTouched) {
    const Ref<Node> pane = MakeBox("pane", scene, {0, 0}, {40, 40}), inner = MakeBox("inner", pane, {0, 0}, {500, 500});
    const auto at = [](Point place, Ref<Node> within = nullptr) {
        const Ref<Node> found = TopmostAt(place / 100, within);
        return found ? found->Name() : "none";
    };
    EXPECT_EQ(at({0, 0}), "2");  // nodes without components catch nothing
    inner->Add<Cell>();
    EXPECT_EQ(at({0, 0}), "inner");
    EXPECT_EQ(at({100, 0}, board), "3");
    pane->clips = true;
    EXPECT_EQ(at({0, 0}), "inner");
    EXPECT_EQ(at({100, 0}), "3");
    board->order = 1;
    EXPECT_EQ(at({0, 0}), "2");
    board->SetAlpha(0);
    EXPECT_EQ(at({0, 0}), "inner");
    inner->Get<Cell>()->SetEnabled(false);
    EXPECT_EQ(at({0, 0}), "none");
    board->SetAlpha(1);
    board->SetRotation(90);
    board->SetScale(2);
    EXPECT_EQ(at({0, 240}), "3");
    EXPECT_EQ(at({240, 0}), "none");
}

struct Bell : Component {
    int rung = 0;
    void Ring() { rung++; }
};
const Operation<Bell> RingOperation("Ring", &Bell::Ring);

TEST_F(Pointer, ButtonsCallTheirHandlersInOrder) {
    const Ref<Node> node = MakeBox("button", scene, {0, 300}, {40, 40});
    const Ref<Button> button = node->Add<Button>();
    std::string calls;
    const Ref<Bell> bell = node->Add<Bell>();
    button->onClick.Add([&] { calls += "a"; });
    button->onClick.Add({&*bell, &Bell::Ring});
    button->onClick.Add([&] { calls += bell->rung ? "b" : "?"; });
    Tap({47, 347});  // small buttons have an enlarged hit area
    EXPECT_EQ(calls, "ab");
    Tap({49, 300});
    EXPECT_EQ(calls, "ab");
    Press({0, 300}, RightButton);
    Release({0, 300}, RightButton);
    EXPECT_EQ(calls, "ab");
    button->interactable = false;
    Tap({0, 300});
    EXPECT_EQ(calls, "ab");
    button->Click();
    EXPECT_EQ(calls, "abab");
    EXPECT_TRUE(TopmostAt({0, 3}));
    button->SetEnabled(false);
    EXPECT_FALSE(TopmostAt({0, 3}));
}

TEST_F(Pointer, ButtonsActWithoutCode) {
    const Ref<Button> button = MakeBox("button", board, {0, 300}, {100, 100})->Add<Button>();
    const Ref<Node> off = Node::Make("off", scene), on = Node::Make("on", scene);
    off->SetOn(false);
    button->fields.hide = on;
    button->fields.show = off;
    button->fields.call = "Ring";
    Tap({0, 300});
    EXPECT_TRUE(Logged("/board/button calls \"Ring\", which nobody above has"));
    const Ref<Bell> bell = board->Add<Bell>();
    Tap({0, 300});
    EXPECT_EQ(bell->rung, 1);
    EXPECT_TRUE(off->IsActive() && !on->IsActive());
}

TEST_F(Pointer, ButtonsShrinkWhilePressed) {
    const Ref<Node> node = MakeBox("button", scene, {0, 300}, {200, 100});
    node->Add<Button>();
    node->SetScale(0.5f);
    Press({0, 300});
    RunFrames(3);
    EXPECT_FLOAT_EQ(node->Scale().x, 0.47f);
    Release({0, 300});
    RunFrames(5);
    EXPECT_EQ(node->Scale().x, 0.5f);
    Press({0, 300});
    RunFrames(3);
    node->SetOn(false);  // deactivating while pressed restores the scale
    EXPECT_EQ(node->Scale().x, 0.5f);
    node->SetOn(true);
    Release({0, 300});
    for (const bool isHeld : {true, false}) {  // a scale set by other code wins
        Press({0, 300});
        if (!isHeld) Release({0, 300});
        node->SetScale(0.7f);
        if (isHeld) Release({0, 300});
        RunFrames(5);
        EXPECT_EQ(node->Scale().x, 0.7f);
    }
}

}  // namespace
