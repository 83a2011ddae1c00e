// Shapes that follow their nodes at once, and bodies that fall.
#pragma once
#include <vector>

#include "engine/scene/component.h"

class b2Body;
class b2Fixture;

class Collider : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void SetTrigger(bool trigger);  // true: touched, but passed through

protected:
    struct Shape {                   // canvas units around the pivot
        std::vector<Point> corners;  // at most 8, convex
        Point middle;
        float radius = 0;  // of a circle
    };
    virtual Shape GetShape() const = 0;
    void Reshape();  // after a change
    bool _trigger = true;

private:
    friend class Body;
    friend class PhysicsWorld;
    b2Body* _body = nullptr;
    b2Fixture* _fixture = nullptr;
    Matrix _place;  // as the physics know it
    CollisionLayer _layer{};
};

enum class ColliderShape { Box, Circle };

// Called "Collider" in templates: the node's box, or the circle in it.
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

// Makes the colliders of its node fall and be pushed; the node follows. Without speed and gravity it stays where code
// puts it.
class Body final : public Component {
public:
    struct Fields {
        float mass = 4.4f;
        float gravity = 0;  // times the world's
    } fields;
    void OnEnable() override;
    void OnDisable() override;
    Point Speed() const;  // world units a second
    void SetSpeed(Point speed);
    void SetGravity(float factor);
    void Push(Point impulse);

private:
    friend class Collider;
    friend class PhysicsWorld;
    b2Body* _body = nullptr;
};
