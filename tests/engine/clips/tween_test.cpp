#include "engine/clips/tween.h"

#include <cmath>

#include "core/game_theme.h"
#include "engine/graphics/image.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "support/expect_log.h"
#include "support/scene_test.h"

namespace {

class TweenTest : public SceneTest {
protected:
    Ref<Node> node = Node::Make("node", scene);
    std::string trace;
    auto Trace(const char* word) {
        return [this, word] { trace += word; };
    }
    // Frames of 0.25 s: the longest allowed frame, at a time scale of 5.
    void RunQuarters(int count) {
        GameTime().scale = 5;
        RunFrames(count, 0.05);
    }
};

TEST_F(TweenTest, SetsTheExactEndAndThenCallsBack) {
    node->SetPosition({10, 0});
    Move(node, {10.1f, 100}, 0.5).Ease(Ease::Linear).Then([&] {
        EXPECT_EQ(node->Position(), Point(10.1f, 100));
        trace += "landed";
    });
    RunQuarters(1);
    EXPECT_FLOAT_EQ(node->Position().y, 50);
    EXPECT_EQ(trace, "");
    RunQuarters(2);
    EXPECT_EQ(trace, "landed");
}

TEST_F(TweenTest, EndsInTheFrameInWhichAWaitOfTheSameLengthEnds) {
    const Tween tween = Fade(node, 0, 0.4);
    RunFrames(23, 1 / 60.);
    EXPECT_TRUE(tween);
    RunFrames(1, 1 / 60.);
    EXPECT_FALSE(tween);
    EXPECT_EQ(node->Alpha(), 0);
}

TEST_F(TweenTest, AnimatesEachProperty) {
    const Ref<Node> child = Node::Make("child", node, {5, 5});
    child->SetRotation(350);
    const Ref<Image> picture = child->Add<Image>();
    node->SetPosition({100, 0});
    const Ref<Text> text = node->Add<Text>();
    text->fields.style = TextStyle::Pop;
    float count = 0;
    for (const Tween& tween : {MoveWorldX(child, 2, 1), MoveY(child, 25, 1), Scale(child, {3, 1}, 1),
                               Rotate(child, 20, 1), Tint(picture, {0, 0, 1, 0}, 1), Fade(text, 0, 1),
                               TweenValue(node, 10, 20, 1, [&](float now) { count = now; }), Spin(node, -720, 1),
                               Move(node, {0, 40}, 1).Relative()}) {
        tween.Ease(Ease::Linear);
    }
    RunQuarters(2);
    EXPECT_FLOAT_EQ(child->Position().y, 15);
    EXPECT_EQ(child->Scale(), Point(2, 1));
    EXPECT_FLOAT_EQ(child->Rotation(), 5);  // over 360
    EXPECT_EQ(picture->fields.color, Color(0.5, 0.5, 1, 0.5));
    EXPECT_EQ(text->fields.color, Color(1, 1, 1, 0.5));
    EXPECT_FLOAT_EQ(count, 15);
    EXPECT_FLOAT_EQ(node->Rotation(), -360);
    EXPECT_EQ(node->Position(), Point(100, 20));
    RunQuarters(2);
    EXPECT_EQ(child->Rotation(), 20);
    EXPECT_EQ(count, 20);
    EXPECT_EQ(node->Position(), Point(100, 40));
}

TEST_F(TweenTest, EasesRunFromStartToEnd) {
    for (int ease = 0; ease <= int(Ease::Step); ease++) {
        EXPECT_NEAR(Eased(Ease(ease), 0), 0, 1e-3) << ease;
        EXPECT_NEAR(Eased(Ease(ease), 1), 1, 1e-9) << ease;
        EXPECT_NEAR(Eased(Ease(ease), 0.5 - 1e-9), Eased(Ease(ease), 0.5 + 1e-9), 1e-3) << ease;
    }
    EXPECT_DOUBLE_EQ(Eased(Ease::OutQuad, 0.5), 0.75);
    EXPECT_NEAR(Eased(Ease::OutBack, 0.5), 1.0877, 1e-4);
    EXPECT_NEAR(Eased(Ease::InOutSine, 0.25), 0.1464, 1e-4);
    EXPECT_NEAR(Eased(Ease::OutBounce, 0.5), 0.7656, 1e-4);
}

TEST_F(TweenTest, LoopsAnewAndThereAndBack) {
    struct {
        Tween (Tween::*loop)(int) const;
        int times;
        std::vector<float> places;
    } const cases[] = {
        {&Tween::Loop, 2, {20, 0, 20, 40, 40}},
        {&Tween::Yoyo, 2, {20, 40, 20, 0, 0}},
        {&Tween::Yoyo, Tween::Endless, {20, 40, 20, 0, 20}},
    };
    for (const auto& [loop, times, places] : cases) {
        const Ref<Node> mover = Node::Make("mover", scene);
        (MoveX(mover, 40, 0.5).Ease(Ease::Linear).*loop)(times);
        for (const float place : places) {
            RunQuarters(1);
            EXPECT_NEAR(mover->Position().x, place, 1e-3);
        }
    }
}

TEST_F(TweenTest, WaitsAndPunches) {
    Punch(node, {0, 30}, 0.75).Delay(0.5);
    node->SetPosition({7, 7});
    RunQuarters(2);
    EXPECT_EQ(node->Position(), Point(7, 7));
    RunQuarters(1);
    EXPECT_NEAR(node->Position().y, 37, 1e-3);
    RunQuarters(2);
    EXPECT_EQ(node->Position(), Point(7, 7));
}

TEST_F(TweenTest, BelongsToItsTarget) {
    const Ref<Node> other = Node::Make("other", scene);
    Wait(node, 0.25).Then(Trace("node "));
    Wait(other, 0.25).Then(Trace("other "));
    other->SetOn(false);
    node->Destroy();
    RunQuarters(1);
    EXPECT_EQ(trace, "other ");
}

TEST_F(TweenTest, KillLeavesThingsAndFinishCompletesThem) {
    const Ref<Node> other = Node::Make("other", scene);
    const Tween byHandle = MoveX(node, 10, 0.5).Then(Trace("a"));
    Scale(other, 2, 0.5).Then(Trace("c"));
    Wait(scene, 0.5).Then(Trace("d"));
    RunQuarters(1);
    byHandle.Kill();
    FinishTweens(other);
    EXPECT_EQ(other->Scale(), Point(2, 2));
    EXPECT_EQ(trace, "c");
    KillTweens(scene);
    RunQuarters(3);
    EXPECT_EQ(trace, "c");
    EXPECT_FLOAT_EQ(node->Position().x, 7.5f);
    byHandle.Ease(Ease::InBack).Finish();  // does nothing any more
    EXPECT_FLOAT_EQ(node->Position().x, 7.5f);
}

TEST_F(TweenTest, PathsBendThroughTheirPointsAtEvenSpeed) {
    std::vector<float> places;
    MoveAlong(node, {{0, 0}, {90, 0}, {100, 0}}, 1).Ease(Ease::Linear).AtPoint([&](int point) {
        trace += std::to_string(point);
    });
    for (int i = 0; i < 4; i++) {
        RunQuarters(1);
        places.push_back(std::round(node->Position().x));
    }
    EXPECT_EQ(places, (std::vector<float>{25, 51, 76, 100}));
    EXPECT_EQ(trace, "012");
    MoveAlong(node, {{200, 100}, {300, 0}}, 1).Ease(Ease::Linear);
    RunQuarters(2);
    EXPECT_NEAR(node->Position().x, 200, 0.5);
    EXPECT_NEAR(node->Position().y, 100, 0.5);
    RunQuarters(1);
    EXPECT_GT(node->Position().y, 55);  // a round bend, not a straight line
}

TEST_F(TweenTest, CurvesAreGivenByTheirEndAndTwoControlPoints) {
    MoveWorldCurve(node, {4, 0}, {0, 4}, {4, 4}, 1).Ease(Ease::Linear);
    RunQuarters(2);
    EXPECT_NEAR(node->WorldPosition().x, 2, 1e-2);
    EXPECT_NEAR(node->WorldPosition().y, 3, 1e-2);
    RunQuarters(2);
    EXPECT_EQ(node->WorldPosition(), Point(4, 0));
}

TEST_F(TweenTest, SequencesRunTheirStepsInTime) {
    const Ref<Node> other = Node::Make("other", scene);
    const Tween sequence = Sequence(node)
                               .Append(MoveX(node, 10, 0.25).Then(Trace("a ")))
                               .AppendWait(0.25)
                               .AppendCall(Trace("b "))
                               .Append(MoveX(node, 20, 0.5).Relative().Ease(Ease::Linear))  // read when it begins
                               .Join(Fade(other, 0, 0.25).Then(Trace("never ")))
                               .InsertCall(0.75, Trace("c "))
                               .Then(Trace("end"));
    RunQuarters(1);
    EXPECT_EQ(trace, "a ");
    other->Destroy();
    node->SetPosition({100, 0});
    RunQuarters(2);
    EXPECT_EQ(trace, "a b c ");
    EXPECT_FLOAT_EQ(node->Position().x, 110);
    RunQuarters(1);
    EXPECT_EQ(trace, "a b c end");
    EXPECT_EQ(node->Position(), Point(120, 0));
    EXPECT_FALSE(sequence);
}

TEST_F(TweenTest, ASequenceHasAnEaseAndLoopsOfItsOwn) {
    Sequence(node)
        .Append(MoveX(node, 100, 0.5).Ease(Ease::Linear).Then(Trace("half ")))
        .Append(MoveX(node, 200, 0.5).Ease(Ease::Linear))
        .Ease(Ease::OutBack)
        .Yoyo(2)
        .Then(Trace("end"));
    std::vector<float> places;
    for (int i = 0; i < 8; i++) {
        RunQuarters(1);
        places.push_back(std::round(node->Position().x));
    }
    EXPECT_EQ(places, (std::vector<float>{163, 200, 200, 200, 200, 200, 163, 0}));  // never beyond its last step
    EXPECT_EQ(trace, "half end");
    trace.clear();
    Sequence(node).Append(MoveX(node, 40, 0.25)).AppendCall(Trace("x")).Loop(3).Then(Trace(" end"));
    RunQuarters(3);
    EXPECT_EQ(trace, "xxx end");
}

TEST_F(TweenTest, ASequenceCanBeStoppedOrEndedFromWithin) {
    const Tween killed = Sequence(node);
    killed.AppendCall([&] { killed.Kill(); }).AppendCall(Trace("never ")).Then(Trace("never "));
    const Tween finished = Sequence(node);
    finished.AppendCall([&] { finished.Finish(); }).AppendWait(1).AppendCall(Trace("step ")).Then(Trace("end "));
    const Tween half = Sequence(node).Append(MoveX(node, 10, 0.5)).Then(Trace("never "));
    Sequence(scene).Append(MoveX(node, 10, 0.5).Then(Trace("never "))).Then(Trace("other "));
    RunQuarters(1);
    EXPECT_EQ(trace, "step end ");
    KillTweens(node);
    EXPECT_FALSE(half);
    RunQuarters(5);
    EXPECT_EQ(trace, "step end other ");
}

struct Waiter : Component {
    std::string trace;
    Routine Show(Ref<Node> what) {
        co_await Scale(what, 2, 0.5).Then(this, [this] { trace += "scaled "; });
        trace += "after ";
        co_await Wait(what, 10);
        trace += "gone";
    }
};

TEST_F(TweenTest, RoutinesWaitForItsEnd) {
    const Ref<Waiter> waiter = scene->Add<Waiter>();
    waiter->Run(waiter->Show(node));
    RunQuarters(2);
    EXPECT_EQ(waiter->trace, "scaled ");
    RunQuarters(1);
    EXPECT_EQ(waiter->trace, "scaled after ");
    node->Destroy();
    RunQuarters(2);
    EXPECT_EQ(waiter->trace, "scaled after gone");
}

TEST_F(TweenTest, ALoopingPathSurvivesACallbackThatDestroysItsNode) {
    const Tween path = MoveAlong(node, {{50, 0}, {100, 0}}, 0.4).Loop(3).AtPoint([&](int point) {
        if (point == 1) node->Destroy();
    });
    RunQuarters(4);
    EXPECT_FALSE(node || path);
}

TEST_F(TweenTest, ACallAtTheStartOfALoopingSequenceComesInEveryPass) {
    Sequence(node).InsertCall(0, Trace("a")).AppendWait(0.5).Loop(3);
    RunQuarters(8);
    EXPECT_EQ(trace, "aaa");
}

}  // namespace
