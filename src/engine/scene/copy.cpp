// Cloning of subtrees. During a copy every source node and component points to its clone, so that references inside the
// subtree can be remapped.
#include "engine/scene/copy.h"

#include <cassert>

#include "engine/scene/layout.h"
#include "engine/scene/world_state.h"

class NodeCopier {
public:
    static void Fill(const Node& from, Node* to) {
        const_cast<Node&>(from)._clone = to;
        to->_tag = from._tag;
        to->_placement = from._placement;
        to->_size = from._size;
        to->_base = from._base;
        to->_cell = from._cell;
        to->_alpha = from._alpha;
        to->_on = from._on;
        to->_layoutStale = from._layoutStale;
        to->_layoutBelow = from._layoutBelow;
        to->_pivotStale = from._pivotStale;
        to->fades = from.fades;
        to->layer = from.layer;
        to->collisionLayer = from.collisionLayer;
        to->order = from.order;
        to->pictureOrder = from.pictureOrder;
        to->clips = from.clips;
        to->flat = from.flat;
        Component** link = &to->_firstComponent;
        while (*link) link = &(*link)->_next;
        for (Component* c = from._firstComponent; c; c = c->_next) {
            Component* clone = c->_class->make();
            clone->_class = c->_class;
            clone->node = to;
            clone->_enabled = c->_enabled;
            c->_clone = clone;
            if (c == from._group) to->_group = static_cast<LayoutGroup*>(clone);
            *link = clone;
            link = &clone->_next;
        }
        for (Node* child = from._firstChild; child; child = child->_next) {
            Node* copy = new Node(child->_name);
            copy->Link(to, nullptr);
            Fill(*child, copy);
        }
    }
    static void CopyFields(const Node& from) {
        for (Component* c = from._firstComponent; c; c = c->_next) {
            if (c->_class->copy) c->_class->copy(*c, *c->_clone);
        }
        for (Node* child = from._firstChild; child; child = child->_next) CopyFields(*child);
    }
    static void Forget(const Node& from) {
        const_cast<Node&>(from)._clone = nullptr;
        for (Component* c = from._firstComponent; c; c = c->_next) c->_clone = nullptr;
        for (Node* child = from._firstChild; child; child = child->_next) Forget(*child);
    }
    static Node* Clone(const Node* node) { return node->_clone; }
    static Component* Clone(const Component* component) { return component->_clone; }
};

void RemapToClone(Ref<Node>& link) {
    const Node* old = link.Get();
    if (Node* clone = old ? NodeCopier::Clone(old) : nullptr) link = clone;
}

Component* CloneOf(const Component* component) {
    return component ? NodeCopier::Clone(component) : nullptr;
}

Ref<Node> Node::Copy(Ref<Node> parent) const {
    if (!_parent && (_layoutStale || _layoutBelow)) {  // lay out once here instead of in every copy
        const_cast<Node*>(this)->UpdateLayout(WorldState::Get().screen, false);
    }
    Node* copy = new Node(_name + "(Clone)");
    CopyOnto(*copy);
    copy->SetParent(parent, Keep::Local);
    return copy;
}

void Node::CopyOnto(Node& to) const {
    assert(!to._active);  // the new components' hooks would never run
    NodeCopier::Fill(*this, &to);
    NodeCopier::CopyFields(*this);
    NodeCopier::Forget(*this);
    to.MarkLayout();
}
