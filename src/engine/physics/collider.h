// Colliders, which follow their node without delay, and rigid bodies.
#pragma once
#include <vector>

#include "engine/scene/component.h"

class b2Body;
class b2Fixture;

class Collider : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    // A trigger detects contacts but doesn't block. Solid colliders of the same layer pass through each other, except
    // on the first layer.
    void SetTrigger(bool trigger);

protected:
    struct Shape {                   // in canvas units, relative to the pivot
        std::vector<Point> corners;  // at most 8, convex
        Point middle;
        float radius = 0;  // of a circle
    };
    virtual Shape GetShape() const = 0;
    void Reshape();  // call it when GetShape's result changes
    bool _trigger = true;

private:
    friend class Body;
    friend class PhysicsWorld;
    b2Body* _body = nullptr;
    b2Fixture* _fixture = nullptr;
    Matrix _transform;  // the node's transform, as the physics world last saw it
    CollisionLayer _layer{};
};

enum class ColliderShape { Box, Circle };

// "Collider" in templates: the node's rectangle, or the circle inscribed in it.
class BoxCollider final : public Collider {
public:
    struct Fields {
        ColliderShape shape = ColliderShape::Box;
        bool trigger = true;
    } fields;
    void OnCreate() override { _trigger = fields.trigger; }

protected:
    Shape GetShape() const override;
};

class PolygonCollider final : public Collider {
public:
    struct Fields {
        std::vector<Point> points;
        bool trigger = true;
    } fields;
    void OnCreate() override { _trigger = fields.trigger; }
    void SetPoints(std::vector<Point> points);

protected:
    Shape GetShape() const override { return {fields.points, {}, 0}; }
};

// Rigid body: moves its node and that node's colliders. Without velocity and gravity it stays where code puts it.
class Body final : public Component {
public:
    struct Fields {
        float mass = 4.4f;
        float gravity = 0;  // multiplies the world's gravity
    } fields;
    void OnEnable() override;
    void OnDisable() override;
    Point Speed() const;  // world units per second
    void SetSpeed(Point speed);
    void SetGravity(float factor);
    void Push(Point impulse);

private:
    friend class Collider;
    friend class PhysicsWorld;
    b2Body* _body = nullptr;
};
