/*
 * Couples a Box2D world to the scene's nodes. A step copies changed node transforms to the
 * colliders' bodies, simulates, and writes the results of awake rigid bodies back to their nodes.
 * Contacts that begin meanwhile are queued and reported at the end, when the world is unlocked and
 * listeners may change it. Casts copy changed transforms first too. Components create their bodies
 * and fixtures when enabled and remove them when disabled.
 */
#include "engine/physics/physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/physics/collider.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"

constexpr auto NamesOf(ColliderShape) {
    return std::array<std::string_view, 2>{"box", "circle"};
}

namespace {

constexpr float Gravity = -28;

b2Vec2 ToPhysics(Point p) {
    return {p.x, p.y};
}
Point FromPhysics(b2Vec2 v) {
    return {v.x, v.y};
}

Collider* ColliderOf(const b2Fixture* fixture) {
    return reinterpret_cast<Collider*>(const_cast<b2Fixture*>(fixture)->GetUserData().pointer);
}

}  // namespace

// The lists hold plain pointers, valid from OnEnable to OnDisable. A dynamic body is shared by the
// colliders of its node, while a static one belongs to a single collider.
class PhysicsWorld : b2ContactListener {
public:
    static PhysicsWorld& Get() {
        static PhysicsWorld world;
        return world;
    }

    b2World world{{0, Gravity}};
    std::vector<Collider*> colliders;
    std::vector<Body*> bodies;

    b2Body* MakeBody(b2BodyType type, const Node& node) {
        b2BodyDef definition;
        definition.type = type;
        definition.position = ToPhysics(node.WorldPosition());
        definition.angle = node.WorldRotation() * float(M_PI / 180);
        return world.CreateBody(&definition);
    }

    static b2Filter FilterOf(const Collider& collider) {  // Box2D ignores contacts within a negative group
        b2Filter filter;
        // Two solid colliders on layer 3 share group -3 and pass through each other; layers 3 and
        // 5 differ, so the default category bits let them collide. Layer 0 and triggers have group
        // 0, which has no such rule.
        if (!collider._trigger) filter.groupIndex = int16(-int(collider._layer));
        return filter;
    }

    void RebuildFixture(Collider& collider) {  // after a change of shape, scale, rotation or layer
        if (collider._fixture) collider._body->DestroyFixture(collider._fixture);
        collider._fixture = nullptr;
        const Matrix& transform = collider._transform = collider.node->ToWorld();
        collider._layer = collider.node->collisionLayer;
        // A Box2D body has no scale, so it goes into the shape: at scale 2 a corner at x =
        // WorldUnit ends up 2 from the body's origin.
        const auto [x, y] = ScalesOf(transform) / WorldUnit;
        const Collider::Shape shape = collider.GetShape();
        b2FixtureDef definition;
        b2CircleShape circle;
        b2PolygonShape polygon;
        if (shape.radius > 0) {
            circle.m_radius = shape.radius * std::max(x, y);
            circle.m_p = {shape.middle.x * x, shape.middle.y * y};
            definition.shape = &circle;
            if (circle.m_radius < 1e-4f) return;  // scaled to nothing
        } else {
            b2Vec2 corners[b2_maxPolygonVertices];
            const size_t count = std::min<size_t>(shape.corners.size(), b2_maxPolygonVertices);
            for (size_t i = 0; i < count; i++) corners[i] = {shape.corners[i].x * x, shape.corners[i].y * y};
            // Sums to twice the signed area: a 1 by 1 square gives 2 or -2, depending on its
            // winding. Corners on one line give about 0, and Box2D asserts on such polygons.
            float area = 0;
            for (size_t i = 0; i < count; i++) area += b2Cross(corners[i], corners[(i + 1) % count]);
            if (std::abs(area) < 1e-4f) return;
            polygon.Set(corners, int32(count));
            definition.shape = &polygon;
        }
        definition.isSensor = collider._trigger;
        definition.filter = FilterOf(collider);
        definition.density = 1;
        definition.restitution = 0.3f;
        definition.userData.pointer = reinterpret_cast<uintptr_t>(&collider);
        collider._fixture = collider._body->CreateFixture(&definition);
        // CreateFixture derives the body's mass from density and area, which is why SetMass has to
        // follow it.
        if (const auto body = collider.node->Get<Body>()) SetMass(*body);
    }

    static void SetMass(Body& body) {
        if (!body._body) return;
        b2MassData mass;
        body._body->GetMassData(&mass);
        if (mass.mass <= 0) return;
        // Inertia grows by the same factor as the mass: from 2.2 to 4.4 both double.
        mass.I *= body.fields.mass / mass.mass;
        mass.mass = body.fields.mass;
        body._body->SetMassData(&mass);
    }

    void FollowNodes() {
        if (_moves == Node::Moves) return;
        for (Collider* collider : colliders) {
            const Matrix& transform = collider->node->ToWorld();
            if (transform == collider->_transform && collider->node->collisionLayer == collider->_layer) continue;
            const Matrix& old = collider->_transform;
            // These four hold rotation and scale. While they and the layer stay the same, the
            // fixture still fits and moving its body is enough.
            const bool onlyMoved =
                transform.xx == old.xx && transform.xy == old.xy && transform.yx == old.yx && transform.yy == old.yy;
            collider->_body->SetTransform({transform.x0 / WorldUnit, transform.y0 / WorldUnit},
                                          std::atan2(transform.yx, transform.xx));
            // SetTransform doesn't wake a body, and Step doesn't simulate while all rigid bodies
            // sleep, so one moved by code would miss its contacts.
            collider->_body->SetAwake(true);
            if (onlyMoved && collider->node->collisionLayer == collider->_layer) {
                collider->_transform = transform;
            } else {
                RebuildFixture(*collider);
            }
        }
        _moves = Node::Moves;
    }

    void Step() {
        if (bodies.empty()) return;
        FollowNodes();
        if (std::ranges::none_of(bodies, [](Body* body) { return body->_body->IsAwake(); })) return;
        if (GameTime().delta <= 0) return;
        world.Step(float(GameTime().delta), 8, 3);
        for (Body* body : bodies) {
            if (!body->_body->IsAwake()) continue;
            const Point position = FromPhysics(body->_body->GetPosition());
            const float degrees = body->_body->GetAngle() * float(180 / M_PI);
            if (Distance(position, body->node->WorldPosition()) > 1e-5f) body->node->SetWorldPosition(position);
            // Box2D's angle counts on past a full turn: 725 degrees against the node's 5 differ by
            // 720, whose remainder is 0.
            if (std::abs(std::remainder(degrees - body->node->WorldRotation(), 360.f)) > 1e-3f) {
                body->node->SetWorldRotation(degrees);
            }
            // Records the simulated transform as known, or the next FollowNodes would take it for
            // a change made by code and apply it again.
            for (Collider* collider : colliders) {
                if (collider->_body == body->_body) collider->_transform = collider->node->ToWorld();
            }
        }
        for (const auto& [one, other] : std::exchange(_contacts, {})) {
            NotifyContact(one, other);
            NotifyContact(other, one);
        }
    }

private:
    PhysicsWorld() { world.SetContactListener(this); }

    // Box2D calls this within world.Step, while bodies and fixtures can't be created or destroyed.
    // Refs to the nodes are queued, because a listener may destroy them before their turn.
    void BeginContact(b2Contact* contact) override {
        const auto node = [](b2Fixture* fixture) { return Ref<Node>(ColliderOf(fixture)->node); };
        _contacts.emplace_back(node(contact->GetFixtureA()), node(contact->GetFixtureB()));
    }

    static void NotifyContact(Ref<Node> node, Ref<Node> other) {
        if (!node || !other) return;  // an earlier listener destroyed it
        for (Component* c = node->FirstComponent(); c; c = c->Next()) {
            if (auto* listener = dynamic_cast<ContactListener*>(c)) Guarded([&] { listener->OnContact(other); });
            // OnContact may destroy either node, and the loop must then not go on to c->Next().
            if (!node || !other) return;
        }
    }

    std::vector<std::pair<Ref<Node>, Ref<Node>>> _contacts;
    uint64_t _moves = 0;
};

namespace {

const Registered<BoxCollider> BoxColliderClass("Collider");
const Registered<PolygonCollider> PolygonColliderClass("PolygonCollider");
const Registered<Body> BodyClass("Body");
const FrameStep StepPhysics(FramePhase::Physics, [] { PhysicsWorld::Get().Step(); });

Hit MakeHit(const b2Fixture* fixture, Point point, Point normal, float distance) {
    Collider* collider = ColliderOf(fixture);
    return {collider->node, collider, point, normal, distance};
}

bool IsIn(LayerMask mask, const b2Fixture* fixture) {
    return mask & MaskOf(ColliderOf(fixture)->node->collisionLayer);
}

struct FixturesAt : b2QueryCallback {
    b2Vec2 point;
    LayerMask mask;
    std::vector<b2Fixture*>& found;
    FixturesAt(Point at, LayerMask mask, std::vector<b2Fixture*>& found)
        : point(ToPhysics(at)), mask(mask), found(found) {
        found.clear();
        // The query finds fixtures whose bounding box contains the point, and ReportFixture then
        // tests the shape itself. `found` is complete when the constructor returns.
        PhysicsWorld::Get().world.QueryAABB(this, {point, point});
    }
    bool ReportFixture(b2Fixture* fixture) override {
        if (IsIn(mask, fixture) && fixture->TestPoint(point)) found.push_back(fixture);
        return true;
    }
};

constexpr float SegmentLength = 2;

struct Casting : b2RayCastCallback {
    float length = 0, start = 0, segment = 0;
    LayerMask mask = 0;
    std::span<Hit> hits;
    size_t count = 0;

    // Keeps the nearest hits, sorted. Returns the fraction of the segment that still has to be searched.
    float Add(const Hit& hit) {
        if (count == hits.size() && hit.distance >= hits.back().distance) return Rest();
        // A full list drops its last hit. With room for two, distances 1 and 4 and a new hit at 3
        // become 1 and 3.
        size_t i = count < hits.size() ? count++ : count - 1;
        for (; i > 0 && hits[i - 1].distance > hit.distance; i--) hits[i] = hits[i - 1];
        hits[i] = hit;
        return count < hits.size() ? 1 : Rest();
    }
    // With start 2, segment 2 and the last hit at 3 this is 0.5, and Box2D shortens the ray to
    // that. The segment is still 0 when CastLine adds the colliders around the starting point.
    float Rest() const { return segment > 0 ? (hits.back().distance - start) / segment : 0; }
    float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2& normal, float fraction) override {
        if (!IsIn(mask, fixture)) return -1;
        return Add(MakeHit(fixture, FromPhysics(point), FromPhysics(normal), start + fraction * segment));
    }
};

}  // namespace

size_t CastLine(Point from, Point to, LayerMask mask, std::span<Hit> hits) {
    if (hits.empty()) return 0;
    PhysicsWorld& physics = PhysicsWorld::Get();
    // Nodes may have moved since the last step, and without rigid bodies Step doesn't copy
    // transforms.
    physics.FollowNodes();
    Casting casting;
    casting.length = Distance(from, to);
    casting.mask = mask;
    casting.hits = hits;
    static std::vector<b2Fixture*> inside;
    // A Box2D ray doesn't report shapes that contain its start, so these are looked up by point
    // and added at distance 0.
    FixturesAt(from, mask, inside);
    const Point back = casting.length > 0 ? (from - to) / casting.length : Point();
    for (const b2Fixture* fixture : inside) casting.Add(MakeHit(fixture, from, back, 0));
    // Cast in short segments, which have few candidates each. A collider entered in one isn't hit again in the next.
    for (float start = 0; start < casting.length && casting.count < hits.size(); start += SegmentLength) {
        casting.start = start;
        casting.segment = std::min(SegmentLength, casting.length - start);
        const Point at = from - back * start;
        physics.world.RayCast(&casting, ToPhysics(at), ToPhysics(at - back * casting.segment));
    }
    return casting.count;
}

size_t CastRay(Point from, Point direction, float length, LayerMask mask, std::span<Hit> hits) {
    const float size = Length(direction);
    // With direction (3, 4) and length 10 the line ends at from + (6, 8). A zero direction gives
    // no hits, even inside a collider.
    return size > 0 ? CastLine(from, from + direction * (length / size), mask, hits) : 0;
}

// --- Components

void Collider::OnEnable() {
    PhysicsWorld& physics = PhysicsWorld::Get();
    const Ref<Body> body = node->Get<Body>();
    // An enabled Body shares its dynamic body. Otherwise the collider gets a static one of its
    // own, which Body::OnEnable replaces if it runs later.
    _body = body && body->_body ? body->_body : physics.MakeBody(b2_staticBody, *node);
    physics.colliders.push_back(this);
    physics.RebuildFixture(*this);
}

void Collider::OnDisable() {
    PhysicsWorld& physics = PhysicsWorld::Get();
    std::erase(physics.colliders, this);
    if (!_body) return;
    // A static body is this collider's own and takes the fixture with it; a dynamic one stays for
    // its Body and other colliders.
    if (_body->GetType() == b2_staticBody) {
        physics.world.DestroyBody(_body);
    } else if (_fixture) {
        _body->DestroyFixture(_fixture);
    }
    _body = nullptr;
    _fixture = nullptr;
}

void Collider::SetTrigger(bool trigger) {
    _trigger = trigger;
    if (!_fixture) return;
    _fixture->SetSensor(trigger);
    _fixture->SetFilterData(PhysicsWorld::FilterOf(*this));
}

void Collider::Reshape() {
    if (_body) PhysicsWorld::Get().RebuildFixture(*this);
}

Collider::Shape BoxCollider::GetShape() const {
    const Box box = node->LocalBox();
    // A box of 40 by 20 gives a radius of 10. RebuildFixture takes a radius above 0 as the sign of
    // a circle.
    if (fields.shape == ColliderShape::Circle) return {{}, box.Middle(), std::min(box.width, box.height) / 2};
    return {{{box.x, box.y}, {box.Right(), box.y}, {box.Right(), box.Top()}, {box.x, box.Top()}}, {}, 0};
}

void PolygonCollider::SetPoints(std::vector<Point> points) {
    fields.points = std::move(points);
    Reshape();
}

void Body::OnEnable() {
    PhysicsWorld& physics = PhysicsWorld::Get();
    _body = physics.MakeBody(b2_dynamicBody, *node);
    _body->SetGravityScale(fields.gravity);
    physics.bodies.push_back(this);
    // Move colliders that were enabled earlier onto this body.
    for (Component* c = node->FirstComponent(); c; c = c->Next()) {
        auto* collider = dynamic_cast<Collider*>(c);
        if (!collider || !collider->_body) continue;
        // The first call destroys the collider's static body, the second finds the new `_body`,
        // which therefore has to be set by now.
        collider->OnDisable();
        collider->OnEnable();
    }
}

void Body::OnDisable() {
    PhysicsWorld& physics = PhysicsWorld::Get();
    std::erase(physics.bodies, this);
    for (Collider* collider : physics.colliders) {
        if (collider->_body != _body) continue;
        // If this weren't null, RebuildFixture would destroy the old fixture through the new body.
        // It leaves the list of colliders unchanged, which this loop needs while walking it.
        collider->_fixture = nullptr;  // goes with the body
        collider->_body = physics.MakeBody(b2_staticBody, *node);
        physics.RebuildFixture(*collider);
    }
    physics.world.DestroyBody(_body);
    _body = nullptr;
}

Point Body::Speed() const {
    return _body ? FromPhysics(_body->GetLinearVelocity()) : Point();
}

void Body::SetSpeed(Point speed) {
    if (_body) _body->SetLinearVelocity(ToPhysics(speed));
}

void Body::SetGravity(float factor) {
    fields.gravity = factor;
    if (!_body) return;
    _body->SetGravityScale(factor);
    _body->SetAwake(true);
}

void Body::Push(Point impulse) {
    // Changes the speed by impulse / mass: 8.8 on a mass of 4.4 adds 2. Ignored while disabled.
    if (_body) _body->ApplyLinearImpulseToCenter(ToPhysics(impulse), true);
}
