/*
 * Checks ray casts, falling bodies and contacts on balls of 98 scene units, which have a radius of
 * 0.49 world units. Ball places them in world units, and the expected distances follow from that
 * radius. Ray results must reflect changes to nodes without a frame in between, while bodies and
 * contacts need RunFrames.
 */
#include "engine/physics/physics.h"

#include "core/game_theme.h"
#include "engine/physics/collider.h"
#include "support/scene_test.h"

namespace {

class Physics : public SceneTest {
protected:
    Ref<Node> Ball(const char* name, Point world, CollisionLayer layer = CollisionLayer::Ball) {
        const Ref<Node> node = Node::Make(name, scene, world * 100);
        // Off until size, layer and shape are set, so the collider starts with its final values.
        node->SetOn(false);
        node->SetSize({98, 98});
        node->collisionLayer = layer;
        node->Add<BoxCollider>()->fields.shape = ColliderShape::Circle;
        node->SetOn(true);
        return node;
    }
    static std::string Names(std::span<const Hit> hits) {
        std::string names;
        for (const Hit& hit : hits) names += hit.node->Name();
        return names;
    }
};

TEST_F(Physics, LinesHitTheNearestFirstAndFollowTheNodesAtOnce) {
    const Ref<Node> a = Ball("a", {0, 3}), b = Ball("b", {0, 1}), wall = Ball("w", {0, 2}, CollisionLayer::RayBorder);
    std::array<Hit, 8> hits;
    const auto cast = [&](LayerMask mask, size_t most = 8) {
        // The count that CastRay returns cuts the array down to the filled hits; the entries
        // behind it may be left from an earlier cast.
        return Names({hits.data(), CastRay({0, 0}, {0, 2}, 100, mask, std::span(hits).first(most))});
    };
    EXPECT_EQ(cast(AllLayers), "bwa");
    EXPECT_EQ(cast(MaskOf(CollisionLayer::Ball)), "ba");
    EXPECT_EQ(cast(AllLayers, 1), "b");
    // 1 - 0.49 = 0.51: the distance is in world units, although the direction {0, 2} has a length
    // of 2.
    EXPECT_NEAR(hits[0].distance, 0.51f, 1e-3);
    EXPECT_NEAR(hits[0].normal.y, -1, 1e-3);
    b->SetX(500);
    scene->SetScale(0.5f);  // halves positions and sizes
    EXPECT_EQ(cast(AllLayers), "wa");
    // Half the scale puts the wall at 1 with a radius of 0.245, so 1 - 0.245 = 0.755.
    EXPECT_NEAR(hits[0].distance, 0.755f, 1e-3);
    scene->SetScale(1);
    wall->collisionLayer = CollisionLayer::EmptyBall;
    a->SetOn(false);
    // 10 scene units are 0.1 world units, so the ray starts inside this ball.
    b->SetPosition({0, 10});
    EXPECT_EQ(cast(MaskOf(CollisionLayer::Ball)), "b");  // from within
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_EQ(cast(MaskOf(CollisionLayer::EmptyBall)), "w");
}

struct ContactRecorder : Component, ContactListener {
    std::string touched;
    void OnContact(Ref<Node> other) override { touched += other->Name() + " "; }
};

TEST_F(Physics, BodiesFallAndDetectContacts) {
    const Ref<Node> ball = Ball("ball", {0, 5}), floor = Ball("floor", {0, 0});
    const Ref<Body> body = ball->Add<Body>();
    const Ref<ContactRecorder> recorder = ball->Add<ContactRecorder>(), below = floor->Add<ContactRecorder>();
    // A disabled listener is still told of contacts, as the checks below expect.
    recorder->SetEnabled(false);
    RunFrames(10);
    // Without gravity or speed a body stays where it is.
    EXPECT_EQ(ball->WorldPosition().y, 5);
    ball->SetParent(Node::Make("turned", scene), Keep::World);
    // Under a turned parent, speed and gravity still have to point along the world's axes.
    ball->Parent()->SetRotation(90);
    ball->SetWorldPosition({0, 5});
    body->SetGravity(1);
    body->SetSpeed({0, -2});
    RunFrames(5);
    // Five frames are 0.25 s: the speed gives 2 * 0.25 = 0.5, and gravity gives half of 28 times
    // 0.25 squared, 14 * 0.0625.
    EXPECT_NEAR(ball->WorldPosition().y, 5 - 0.5 - 14 * 0.0625, 0.2);
    EXPECT_EQ(recorder->touched, "");
    RunFrames(20);
    EXPECT_EQ(recorder->touched, "floor ");
    EXPECT_EQ(below->touched, "ball ");
    EXPECT_LT(ball->WorldPosition().y, -2);  // triggers let it through
}

TEST_F(Physics, SolidBallsBlockOnlyOtherLayers) {
    const Ref<Node> ball = Ball("ball", {0, 3}), other = Ball("other", {0, 1.5f}),
                    floor = Ball("floor", {0, 0}, CollisionLayer::None);
    Ball("trigger", {0, 1.5f});
    // "trigger" is left out and lets the ball through but reports it. "other" is solid but on the
    // ball's own layer, so it neither blocks nor reports.
    for (const Ref<Node>& solid : {ball, other, floor}) solid->Get<BoxCollider>()->SetTrigger(false);
    const Ref<ContactRecorder> recorder = ball->Add<ContactRecorder>();
    ball->Add<Body>()->SetGravity(1);
    RunFrames(40);
    // Compares just the first 14 characters, because a resting ball may report the floor again.
    EXPECT_EQ(recorder->touched.substr(0, 14), "trigger floor ");
    // The ball rests on the floor at the sum of both radii, 0.49 + 0.49.
    EXPECT_NEAR(ball->WorldPosition().y, 0.98f, 0.05f);
}

}  // namespace
