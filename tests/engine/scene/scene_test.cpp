#include "support/scene_test.h"

#include "engine/scene/layout.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "support/expect_log.h"

namespace {

std::string Trace;

struct Witness : Component {
    struct Fields {
        std::string name;
        Ref<Node> target;
        std::vector<Ref<Witness>> friends;
    } fields;
    std::function<void(std::string_view)> also;
    void Say(std::string_view hook) {
        Trace += fields.name + "." + std::string(hook) + " ";
        if (also) also(hook);
    }
    void OnCreate() override { Say("create"); }
    void OnEnable() override { Say("enable"); }
    void OnStart() override { Say("start"); }
    void OnFrame() override { Say("frame"); }
    void OnDisable() override { Say("disable"); }
    void OnDestroy() override { Say("destroy"); }
    void Ring(const std::string& text) { Trace += "ring " + text + " "; }
};
const Registered<Witness> WitnessClass("Witness");
const Operation<Witness> Ring("Ring", &Witness::Ring);

class Scene : public SceneTest {
protected:
    Scene() { Trace.clear(); }
    Ref<Witness> Watch(Ref<Node> parent, std::string name) {  // `parent` should be off, so that no hook runs unnamed
        const Ref<Node> node = Node::Make(name, parent);
        const Ref<Witness> witness = node->Add<Witness>();
        witness->fields.name = name;
        return witness;
    }
    static std::string Take() { return std::exchange(Trace, {}); }
};

TEST_F(Scene, HooksFollowTheEffectiveState) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const auto a = Watch(top, "a"), b = Watch(a->node, "b");
    b->node->SetOn(false);
    EXPECT_EQ(Take(), "");
    top->SetOn(true);
    EXPECT_EQ(Take(), "a.create a.enable ");
    b->node->SetOn(true);
    EXPECT_EQ(Take(), "b.create b.enable ");
    RunFrames(1);
    EXPECT_EQ(Take(), "a.start b.start a.frame b.frame ");
    top->SetOn(false);
    EXPECT_EQ(Take(), "a.disable b.disable ");
    RunFrames(1);
    a->SetEnabled(false);
    top->SetOn(true);
    RunFrames(1);
    EXPECT_EQ(Take(), "b.enable b.frame ");
}

TEST_F(Scene, DestroyNullsRefsAtOnceAndFreesAtTheEndOfTheFrame) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const auto a = Watch(top, "a"), b = Watch(a->node, "b");
    top->SetOn(true);
    RunFrames(1);
    Take();
    a->also = [&](std::string_view hook) {
        if (hook != "frame") return;
        a->node->Destroy();  // from its own callback
        EXPECT_FALSE(a);
        EXPECT_FALSE(b);
        EXPECT_EQ(top->ChildCount(), 0);
        EXPECT_FALSE(top->Find("a"));
    };
    RunFrames(1);
    EXPECT_EQ(Take(), "a.frame a.disable b.disable a.destroy b.destroy ");
}

TEST_F(Scene, EveryPendingOnStartRunsBeforeDrawing) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const auto a = Watch(top, "a");
    a->also = [&](std::string_view hook) {
        if (hook == "start") Watch(top, "")->fields.name = "late";
        if (hook == "frame" && top->ChildCount() < 3) Watch(top, "")->fields.name = "later";
    };
    top->SetOn(true);
    Take();
    RunFrames(1);
    EXPECT_EQ(Take(), "a.start .create .enable late.start a.frame .create .enable late.frame later.start ");
}

TEST_F(Scene, HooksMaySwitchOffAndDestroyWhatIsBeingActivated) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const auto a = Watch(top, "a"), b = Watch(top, "b"), c = Watch(top, "c"), d = Watch(top, "d");
    a->also = [&](std::string_view hook) {
        if (hook == "enable") b->node->Destroy();
    };
    c->also = [&](std::string_view hook) {
        if (hook == "enable") top->SetOn(false);
    };
    top->SetOn(true);
    EXPECT_EQ(Take(), "a.create a.enable c.create c.enable a.disable c.disable ");
    RunFrames(1);
    EXPECT_EQ(Take(), "");
    EXPECT_TRUE(d);
}

TEST_F(Scene, HooksMayReorderSiblings) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const auto a = Watch(top, "a");
    Watch(top, "b");
    a->also = [&](std::string_view) { a->node->SetSiblingIndex(1); };
    top->SetOn(true);
    EXPECT_EQ(Take(), "a.create a.enable b.create b.enable ");
    a->node->SetSiblingIndex(0);
    top->SetOn(false);
    EXPECT_EQ(Take(), "a.disable b.disable ");
    a->also = nullptr;
}

TEST_F(Scene, CopiesRemapTheirReferences) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const Ref<Node> pattern = Node::Make("pattern", top);
    const auto a = Watch(pattern, "a"), b = Watch(a->node, "b");
    a->fields.target = b->node;
    a->fields.friends = {b, a};
    b->fields.target = top;  // outside
    a->node->SetScale(2);
    a->also = [](std::string_view) { FAIL() << "only `fields` are copied"; };
    const Ref<Node> copy = pattern->Copy(scene);
    EXPECT_EQ(Take(), "a.create a.enable b.create b.enable ");
    EXPECT_EQ(copy->Name(), "pattern(Clone)");
    const Ref<Witness> first = copy->Find("a")->Get<Witness>(), second = copy->Find("a/b")->Get<Witness>();
    EXPECT_EQ(first->fields.target, Ref<Node>(second->node));
    EXPECT_EQ(first->fields.friends, (std::vector<Ref<Witness>>{second, first}));
    EXPECT_EQ(second->fields.target, top);
    EXPECT_EQ(first->node->Scale().x, 2);
    EXPECT_TRUE(CallOperationAbove(*second->node, "Ring", "twice"));
    EXPECT_EQ(Take(), "ring twice ");
}

TEST_F(Scene, ASwitchDestroysTheOldSceneAndKeepsResidents) {
    const auto old = Watch(scene, ""), resident = Watch(World::Resident(), "");
    old->fields.name = "old";
    resident->fields.name = "resident";
    RunFrames(1);
    Take();
    World::SwitchScene("next", [&](Ref<Node> root) {
        EXPECT_FALSE(old);
        const auto a = Watch(root, "a"), b = Watch(root, "b");
        a->also = [b](std::string_view hook) { EXPECT_TRUE(hook != "create" || b->fields.name == "b"); };
        EXPECT_EQ(Take(), "old.frame resident.frame old.disable old.destroy ");
    });
    EXPECT_TRUE(old);
    RunFrames(1);
    EXPECT_EQ(Take(), "a.create a.enable b.create b.enable ");
    EXPECT_EQ(World::SceneName(), "next");
    RunFrames(1);
    EXPECT_EQ(Take(), "a.start b.start resident.frame a.frame b.frame ");
}

TEST_F(Scene, ReadingTheSceneKeepsAPendingSwitch) {
    World::Reset();
    World::SwitchScene("first", [](Ref<Node>) {});
    EXPECT_TRUE(World::Scene());
    RunFrames(1);
    EXPECT_EQ(World::SceneName(), "first");
}

struct Needy : Component {
    Part<Witness> there{this, "child/deep"}, wrong{this, "child"}, missing{this, "nowhere"};
    Part<Node> optional{this, "nowhere", Need::Optional};
};

TEST_F(Scene, PartsAreResolvedOnceAndMissingOnesLogged) {
    const Ref<Node> top = Node::Make("top", scene);
    top->SetOn(false);
    const Ref<Witness> deep = Watch(Node::Make("child", top), "deep");
    const Ref<Needy> needy = top->Add<Needy>();
    EXPECT_EQ(needy->there.Get(), deep);  // before it was created
    top->SetOn(true);
    EXPECT_FALSE(needy->optional);
    EXPECT_TRUE(Logged("Needy on /top needs a (anonymous namespace)::Witness at \"child\", which has none"));
    EXPECT_TRUE(Logged("\"nowhere\", where there is no node"));
}

TEST_F(Scene, ReparentingKeepsTheLocalOrWorldTransform) {
    const Ref<Node> turned = Node::Make("turned", scene, {100, 200}), child = Node::Make("child", scene, {300, 200});
    turned->SetRotation(90);
    turned->SetScale(2);
    child->SetParent(turned, Keep::World);
    EXPECT_NEAR(child->WorldPosition().x, 3, 1e-5);
    EXPECT_NEAR(child->Position().y, -100, 1e-3);
    EXPECT_NEAR(child->Scale().x, 0.5, 1e-5);
    child->SetWorldPosition({1, 2});
    EXPECT_NEAR(Length(child->Position()), 0, 1e-3);
    turned->SetScale(0);  // at scale 0 SetWorldPosition does nothing
    child->SetWorldPosition({5, 5});
    EXPECT_EQ(child->WorldPosition(), (Point{1, 2}));
    turned->SetScale(1);
    child->SetAt({10, 0});
    child->SetParent(scene, Keep::Local);
    EXPECT_EQ(child->Position(), (Point{10, 0}));
}

TEST_F(Scene, LayoutIsReadyWhenItIsRead) {
    const Ref<Node> row = Node::Make("row", scene);
    Placement placement;
    placement.anchor.place = {0.5f, 1};  // hangs from the screen's upper edge
    placement.pivot = {0.5f, 1};
    row->SetPlacement(placement);
    row->Add<Row>()->fields = {.gap = 10, .pad = {20, 5, 20, 5}};
    std::vector<Ref<Node>> cells;
    for (float width : {100.f, 200.f, 50.f}) {
        cells.push_back(Node::Make("cell", row));
        cells.back()->SetSize({width, 40});
    }
    EXPECT_EQ(row->GetSize(), (Size{410, 50}));
    EXPECT_EQ(cells[0]->WorldPosition(), (Point{-1.35f, 9.35f}));
    cells[1]->SetOn(false);
    EXPECT_EQ(row->GetSize(), (Size{200, 50}));
    EXPECT_EQ(cells[2]->WorldPosition().x, 0.55f);
    World::SetScreenPixels({1080, 2340});
    EXPECT_EQ(row->WorldPosition(), (Point{0, 11.7f}));
    const Ref<Node> background = Node::Make("ground", row);
    placement = {};
    placement.anchor = {{0.5f, 0.5f}, true, true};
    placement.inset = {1, 2, 3, 4};
    background->SetPlacement(placement);
    EXPECT_EQ(background->GetSize(), (Size{196, 44}));
    EXPECT_EQ(background->Position(), (Point{-1, -24}));
}

TEST_F(Scene, ANodeThatIsBeingDestroyedStaysOutOfTheTree) {
    const Ref<Node> pool = Node::Make("pool", scene);
    const auto a = Watch(scene, "a");
    Node* node = a->node;
    a->also = [=](std::string_view hook) {
        if (hook == "disable") node->SetParent(pool, Keep::Local);
    };
    node->Destroy();
    EXPECT_EQ(pool->ChildCount(), 0);
}

TEST_F(Scene, ANodeSwitchedOnAgainFromOnDisableKeepsAllItsComponentsLive) {
    const auto first = Watch(scene, "a");
    const Ref<Witness> second = first->node->Add<Witness>();
    first->also = [first](std::string_view hook) {
        if (hook == "disable") first->node->SetOn(true);
    };
    first->node->SetOn(false);
    EXPECT_TRUE(first->IsLive() && second->IsLive());
    first->also = {};
}

TEST_F(Scene, ADestroyedComponentStartsNoCoroutine) {
    const auto tell = []() -> Routine {
        Trace += "ran";
        co_await Seconds(0.1);
    };
    Witness* witness = Watch(scene, "a").Get();
    witness->Destroy();
    Take();
    witness->Run(tell());
    EXPECT_EQ(Take(), "");
}

}  // namespace
