#include <cmath>

#include "engine/clips/tween_body.h"

namespace {

using Numbers = TweenProperty::Numbers;

class PropertyBody : public TweenBody {
public:
    PropertyBody(Ref<Object> target, const TweenProperty& property, const Numbers& to, double seconds)
        : TweenBody(target, seconds, Ease::OutQuad), _property(property), _to(to) {}

private:
    void Begin() override {
        _from = _property.read(*Target());
        if (relative) {
            for (size_t i = 0; i < _to.size(); i++) _to[i] += _from[i];
        } else if (_property.circle) {
            _from[0] = _to[0] - std::remainder(_to[0] - _from[0], 360.f);
        }
    }
    void Show(double progress) override {
        Numbers now = _to;
        if (progress != 1) {
            const float part = float(progress);
            for (size_t i = 0; i < now.size(); i++) now[i] = _from[i] + (_to[i] - _from[i]) * part;
        }
        _property.write(*Target(), now);
    }

    const TweenProperty& _property;
    Numbers _from{}, _to;
};

class PunchBody : public TweenBody {
public:
    PunchBody(Ref<Node> node, Point by, double seconds) : TweenBody(node, seconds, Ease::Linear), _by(by) {}

private:
    void Begin() override { _from = GetNode().Position(); }
    void Show(double progress) override {  // quickly there, slowly back
        const double away =
            progress < 1. / 3 ? Eased(Ease::OutQuad, progress * 3) : 1 - Eased(Ease::OutQuad, (progress * 3 - 1) / 2);
        GetNode().SetPosition(progress == 1 ? _from : _from + _by * float(away));
    }
    Node& GetNode() const { return static_cast<Node&>(*Target()); }

    Point _by, _from;
};

class ValueBody : public TweenBody {
public:
    ValueBody(Ref<Object> owner, double from, double to, double seconds, Delegate<void(float)> step)
        : TweenBody(owner, seconds, Ease::OutQuad), _from(from), _to(to), _step(std::move(step)) {}

private:
    void Show(double progress) override {
        const double now = progress == 1 ? _to : _from + (_to - _from) * progress;
        Guarded([&] { _step(float(now)); });
    }

    double _from, _to;
    Delegate<void(float)> _step;
};

const Node& Read(const Object& target) {
    return static_cast<const Node&>(target);
}
Node& Write(Object& target) {
    return static_cast<Node&>(target);
}

// Node properties: a point, one of its axes, or a single number.
template <auto Get, auto Set>
constexpr TweenProperty Both = {[](const Object& t) {
                                    const Point p = (Read(t).*Get)();
                                    return Numbers{p.x, p.y};
                                },
                                [](Object& t, const Numbers& n) {
                                    (Write(t).*Set)({n[0], n[1]});
                                }};
template <auto Get, auto Set>
constexpr TweenProperty OnlyX = {[](const Object& t) { return Numbers{(Read(t).*Get)().x}; },
                                 [](Object& t, const Numbers& n) {
                                     (Write(t).*Set)({n[0], (Read(t).*Get)().y});
                                 }};
template <auto Get, auto Set>
constexpr TweenProperty OnlyY = {[](const Object& t) { return Numbers{(Read(t).*Get)().y}; },
                                 [](Object& t, const Numbers& n) {
                                     (Write(t).*Set)({(Read(t).*Get)().x, n[0]});
                                 }};
template <auto Get, auto Set, bool Circle = false>
constexpr TweenProperty One = {[](const Object& t) { return Numbers{(Read(t).*Get)()}; },
                               [](Object& t, const Numbers& n) { (Write(t).*Set)(n[0]); }, Circle};

constexpr void (Node::*SetScale)(Point) = &Node::SetScale;

}  // namespace

Tween Change(Ref<Object> target, const TweenProperty& property, Numbers to, double seconds) {
    return StartTween(new PropertyBody(target, property, to, seconds));
}

Tween Move(Ref<Node> node, Point to, double seconds) {
    return Change(node, Both<&Node::Position, &Node::SetPosition>, {to.x, to.y}, seconds);
}
Tween MoveX(Ref<Node> node, float to, double seconds) {
    return Change(node, OnlyX<&Node::Position, &Node::SetPosition>, {to}, seconds);
}
Tween MoveY(Ref<Node> node, float to, double seconds) {
    return Change(node, OnlyY<&Node::Position, &Node::SetPosition>, {to}, seconds);
}
Tween MoveAt(Ref<Node> node, Point to, double seconds) {
    return Change(node, Both<&Node::At, &Node::SetAt>, {to.x, to.y}, seconds);
}
Tween MoveWorld(Ref<Node> node, Point to, double seconds) {
    return Change(node, Both<&Node::WorldPosition, &Node::SetWorldPosition>, {to.x, to.y}, seconds);
}
Tween MoveWorldX(Ref<Node> node, float to, double seconds) {
    return Change(node, OnlyX<&Node::WorldPosition, &Node::SetWorldPosition>, {to}, seconds);
}
Tween MoveWorldY(Ref<Node> node, float to, double seconds) {
    return Change(node, OnlyY<&Node::WorldPosition, &Node::SetWorldPosition>, {to}, seconds);
}
Tween Scale(Ref<Node> node, Point to, double seconds) {
    return Change(node, Both<&Node::Scale, SetScale>, {to.x, to.y}, seconds);
}
Tween Scale(Ref<Node> node, float to, double seconds) {
    return Scale(node, Point{to, to}, seconds);
}
Tween ScaleY(Ref<Node> node, float to, double seconds) {
    return Change(node, OnlyY<&Node::Scale, SetScale>, {to}, seconds);
}
Tween Rotate(Ref<Node> node, float degrees, double seconds) {
    return Change(node, One<&Node::Rotation, &Node::SetRotation, true>, {degrees}, seconds);
}
Tween Spin(Ref<Node> node, float degrees, double seconds) {
    return Change(node, One<&Node::Rotation, &Node::SetRotation>, {degrees}, seconds);
}
Tween Fade(Ref<Node> node, float alpha, double seconds) {
    return Change(node, One<&Node::Alpha, &Node::SetAlpha>, {alpha}, seconds);
}

Tween Punch(Ref<Node> node, Point by, double seconds) {
    return StartTween(new PunchBody(node, by, seconds));
}

Tween TweenValue(Ref<Object> owner, double from, double to, double seconds, Delegate<void(float)> step) {
    return StartTween(new ValueBody(owner, from, to, seconds, std::move(step)));
}
