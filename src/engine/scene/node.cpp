#include "engine/scene/node.h"

#include <unordered_set>

#include "engine/scene/layout.h"
#include "engine/scene/world_state.h"

namespace {

const std::string NoTag;

const std::string* InternTag(std::string_view tag) {
    static std::unordered_set<std::string> tags;
    return tag.empty() ? &NoTag : &*tags.emplace(tag).first;
}

}  // namespace

Node::Node(std::string name) : _name(std::move(name)), _tag(&NoTag) {}

Node::~Node() {
    while (Component* component = _firstComponent) {
        _firstComponent = component->_next;
        delete component;
    }
    for (Node* child = _firstChild; child;) {
        Node* next = child->_next;
        delete child;
        child = next;
    }
}

Ref<Node> Node::Make(std::string name, Ref<Node> parent, Point at) {
    Node* node = new Node(std::move(name));
    node->_placement.at = at;
    node->SetParent(parent, Keep::Local);
    return node;
}

std::string Node::Path() const {
    return _parent ? _parent->Path() + "/" + _name : _name;
}

// --- Tree

void Node::Link(Node* parent, Node* before) {  // a null `before` appends
    _parent = parent;
    _next = before;
    _previous = before ? before->_previous : parent->_lastChild;
    (_previous ? _previous->_next : parent->_firstChild) = this;
    (before ? before->_previous : parent->_lastChild) = this;
    parent->_childCount++;
}

void Node::Unlink() {
    if (!_parent) return;
    (_previous ? _previous->_next : _parent->_firstChild) = _next;
    (_next ? _next->_previous : _parent->_lastChild) = _previous;
    _parent->_childCount--;
    if (_parent->_group) _parent->MarkLayout();
    _parent = _next = _previous = nullptr;
}

Ref<Node> Node::Child(int index) const {
    Node* child = index < 0 ? nullptr : _firstChild;
    while (child && index-- > 0) child = child->_next;
    return child;
}

std::vector<Ref<Node>> Node::Children() const {
    std::vector<Ref<Node>> children;
    children.reserve(size_t(_childCount));
    for (Node* child = _firstChild; child; child = child->_next) children.push_back(child);
    return children;
}

int Node::SiblingIndex() const {
    int index = 0;
    for (const Node* node = _previous; node; node = node->_previous) index++;
    return index;
}

void Node::SetSiblingIndex(int index) {
    Node* parent = _parent;
    if (!parent) return;
    Unlink();
    Link(parent, parent->Child(index).Get());
    MarkLayout();
}

void Node::SetParent(Ref<Node> parent, Keep keep) {
    Node* to = &*parent;
    if (_gone || to == _parent || to->IsBelow(*this)) return;
    const Point position = keep == Keep::World ? WorldPosition() : Point();
    const float rotation = keep == Keep::World ? WorldRotation() : 0;
    const Matrix old = keep == Keep::World ? ToWorld() : Matrix();
    const float depth = keep == Keep::World ? WorldDepth() : 0;
    Unlink();
    Link(to, nullptr);
    MarkMatrix();
    MarkLayout();
    if (keep == Keep::World) {
        const Point scale = ScalesOf(old), outer = ScalesOf(to->ToWorld());
        if (outer.x > 0 && outer.y > 0) SetScale({scale.x / outer.x, scale.y / outer.y});
        SetWorldRotation(rotation);
        SetWorldPosition(position);
        SetDepth(depth - to->WorldDepth());
    }
    const bool active = _on && to->_active;
    if (active && !_active) {
        Wake();
    } else if (!active && _active) {
        Sleep();
    }
}

bool Node::IsBelow(const Node& ancestor) const {
    const Node* node = this;
    while (node && node != &ancestor) node = node->_parent;
    return node;
}

Ref<Node> Node::Find(std::string_view path) const {
    for (Node* child = _firstChild; child; child = child->_next) {  // names may contain a slash
        const std::string_view name = child->_name;
        if (!path.starts_with(name)) continue;
        if (path.size() == name.size()) return child;
        if (path[name.size()] != '/') continue;
        if (const Ref<Node> found = child->Find(path.substr(name.size() + 1))) return found;
    }
    return nullptr;
}

Ref<Node> Node::FindBelow(std::string_view name) const {
    for (Node* child = _firstChild; child; child = child->_next) {
        if (child->_name == name) return child;
        if (const Ref<Node> found = child->FindBelow(name)) return found;
    }
    return nullptr;
}

void Node::SetTag(std::string_view tag) {
    auto& tagged = WorldState::Get().tagged;
    if (_active && !_tag->empty()) std::erase(tagged, this);
    _tag = InternTag(tag);
    if (_active && !_tag->empty()) tagged.push_back(this);
}

// --- Activation and lifetime

void Node::SetOn(bool on) {
    if (_on == on || _gone) return;
    _on = on;
    if (_parent && _parent->_group) MarkLayout();
    if (!on) {
        Sleep();
    } else if (!_parent ? this == WorldState::Get().scene.get() || this == WorldState::Get().resident.get()
                        : _parent->_active) {
        Wake();
    }
}

void Node::Wake() {
    if (_active || _gone) return;
    _active = true;
    if (!_tag->empty()) WorldState::Get().tagged.push_back(this);
    for (Component* c = _firstComponent; c && _active; c = c->_next) {  // a hook may switch the node off again
        c->Create();
        c->Enable();
    }
    for (bool again = true; again && _active;) {  // a hook may reorder or reparent the children
        again = false;
        for (Node* child = _firstChild; child && child->_parent == this && _active; child = child->_next) {
            if (!child->_on || child->_active || child->_gone) continue;
            child->Wake();
            again = true;
        }
    }
}

void Node::Sleep() {
    if (!_active) return;
    _active = false;
    if (!_tag->empty()) std::erase(WorldState::Get().tagged, this);
    for (Component* c = _firstComponent; c && !_active;) {  // a hook may switch the node on again
        Component* next = c->_next;
        c->Disable();
        if (!_active) c->EndRoutines();
        c = next;
    }
    for (bool again = true; again && !_active;) {
        again = false;
        for (Node* child = _firstChild; child && child->_parent == this && !_active; child = child->_next) {
            if (!child->_active) continue;
            child->Sleep();
            again = true;
        }
    }
}

void Node::ForgetBranch() {
    _gone = true;
    Forget();
    for (Component* c = _firstComponent; c; c = c->_next) c->Forget();
    for (Node* child = _firstChild; child; child = child->_next) child->ForgetBranch();
}

void Node::Destroy() {
    if (_gone) return;
    _gone = true;
    Unlink();
    Sleep();
    ForgetBranch();
    WorldState::Get().deadNodes.push_back(this);
}

Ref<Component> Node::Add(const ComponentClass& type) {
    Component* component = type.make();
    component->_class = &type;
    component->node = this;
    Component** link = &_firstComponent;
    while (*link) link = &(*link)->_next;
    *link = component;
    if (auto* group = dynamic_cast<LayoutGroup*>(component)) _group = group;
    MarkLayout();
    if (_active) {
        component->Create();
        component->Enable();
    }
    return component;
}

Component* Node::Find(const ComponentClass& type) const {
    Component* component = _firstComponent;
    while (component && component->_class != &type) component = component->_next;
    return component;
}

// --- Transform

void Node::MarkMatrix() {
    if (_matrixStale) return;
    _matrixStale = true;
    Moves++;
    for (Node* child = _firstChild; child; child = child->_next) child->MarkMatrix();
}

Matrix Node::LocalMatrix() const {
    return TransformMatrix(_base + _placement.at, _placement.rotation, _placement.scale);
}

const Matrix& Node::CurrentWorld() const {
    if (_matrixStale) {
        _world = _parent ? Multiply(_parent->CurrentWorld(), LocalMatrix()) : LocalMatrix();
        _matrixStale = false;
    }
    return _world;
}

const Matrix& Node::ToWorld() const {
    EnsureLayout();
    return CurrentWorld();
}

Point Node::Position() const {
    EnsureLayout();
    return _base + _placement.at;
}

void Node::SetPosition(Point position) {
    EnsureLayout();
    SetAt(position - _base);
}

void Node::SetAt(Point at) {
    if (_placement.at == at) return;
    _placement.at = at;
    MarkMatrix();
}

Point Node::WorldPosition() const {
    const Matrix& world = ToWorld();
    return Point{world.x0, world.y0} / WorldUnit;
}

void Node::SetWorldPosition(Point position) {
    if (const auto local = _parent ? _parent->FromWorld(position) : position * WorldUnit) SetPosition(*local);
}

float Node::WorldDepth() const {
    return _placement.depth + (_parent ? _parent->WorldDepth() : 0);
}

void Node::SetScale(Point scale) {
    if (_placement.scale == scale) return;
    _placement.scale = scale;
    MarkMatrix();
}

void Node::SetRotation(float degrees) {
    if (_placement.rotation == degrees) return;
    _placement.rotation = degrees;
    MarkMatrix();
}

float Node::WorldRotation() const {
    return _placement.rotation + (_parent ? _parent->WorldRotation() : 0);
}

void Node::SetWorldRotation(float degrees) {
    SetRotation(degrees - (_parent ? _parent->WorldRotation() : 0));
}

Size Node::GetSize() const {
    EnsureLayout();
    return _size;
}

void Node::SetSize(Size size) {
    if (_placement.hasSize && _placement.size == size) return;
    _placement.size = size;
    _placement.hasSize = true;
    MarkLayout();
}

void Node::SetPlacement(const Placement& placement) {
    _placement = placement;
    _pivotStale = true;
    MarkMatrix();
    MarkLayout();
}

void Node::SetInset(Insets inset) {
    if (_placement.inset == inset) return;
    _placement.inset = inset;
    MarkLayout();
}

void Node::SetPivot(Point pivot) {
    if (_placement.pivot == pivot) return;
    _placement.pivot = pivot;
    _pivotStale = true;
    MarkLayout();
}

Box Node::LocalBox() const {
    const Size size = GetSize();
    return {-_placement.pivot.x * size.width, -_placement.pivot.y * size.height, size.width, size.height};
}

std::optional<Point> Node::FromWorld(Point position) const {
    const auto inverse = Invert(ToWorld());
    if (!inverse) return {};
    return Transform(*inverse, position * WorldUnit);
}
