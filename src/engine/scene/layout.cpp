#include "engine/scene/layout.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/registered.h"
#include "engine/scene/world_state.h"

namespace {

const Registered<Row> RowClass("Row");
const Registered<Column> ColumnClass("Column");
const Registered<Grid> GridClass("Grid");

float AlignOffset(Align align, float space) {  // the offset of the content within the free space
    return align == Align::Start ? 0 : align == Align::End ? space : space / 2;
}

}  // namespace

Node* LayoutGroup::Member(Node* child) {
    while (child && (!child->_on || !child->IsArranged())) child = child->_next;
    return child;
}

Size LayoutGroup::SizeOf(Node* child, Size own) {
    return child->_layoutStale || child->_layoutBelow ? child->ResolveSize(own) : child->_size;
}

void LayoutGroup::Put(Node* child, Size own, float x, float y) {
    const Point pivot = node->_placement.pivot;
    const Point cell = {x - pivot.x * own.width, (1 - pivot.y) * own.height - y};
    if (cell == child->_cell) return;
    child->_cell = cell;
    child->_layoutStale = true;
}

Size Row::Content(Size own) {
    const Insets& pad = fields.pad;
    float width = -fields.gap, height = 0;
    for (Node* member = First(); member; member = Next(member)) {
        const Size one = SizeOf(member, own);
        width += one.width + fields.gap;
        height = std::max(height, one.height);
    }
    return {std::max(0.f, width) + pad.left + pad.right, height + pad.top + pad.bottom};
}

void Row::Arrange(Size own) {
    const Insets& pad = fields.pad;
    float next = AlignOffset(fields.align, own.width - Content(own).width) + pad.left;
    for (Node* member = First(); member; member = Next(member)) {
        const Size one = SizeOf(member, own);
        Put(member, own, next + one.width / 2, pad.top + (own.height - pad.top - pad.bottom) / 2);
        next += one.width + fields.gap;
    }
}

Size Column::Content(Size own) {
    const Insets& pad = fields.pad;
    float width = 0, height = -fields.gap;
    for (Node* member = First(); member; member = Next(member)) {
        const Size one = SizeOf(member, own);
        width = std::max(width, one.width);
        height += one.height + fields.gap;
    }
    return {width + pad.left + pad.right, std::max(0.f, height) + pad.top + pad.bottom};
}

void Column::Arrange(Size own) {
    const Insets& pad = fields.pad;
    float next = AlignOffset(fields.align, own.height - Content(own).height) + pad.top;
    for (Node* member = First(); member; member = Next(member)) {
        const Size one = SizeOf(member, own);
        Put(member, own, pad.left + (own.width - pad.left - pad.right) / 2, next + one.height / 2);
        next += one.height + fields.gap;
    }
}

int Grid::Columns(Size own) const {
    if (fields.columns > 0) return fields.columns;
    const float space = own.width - fields.pad.left - fields.pad.right + fields.gap.width;
    return std::max(1, int(std::floor(space / std::max(1.f, fields.cell.width + fields.gap.width))));
}

int Grid::Count() const {
    int count = 0;
    for (Node* member = First(); member; member = Next(member)) count++;
    return count;
}

Size Grid::Content(Size own) {
    const int columns = Columns(own), rows = (Count() + columns - 1) / columns;
    const float width = float(columns) * (fields.cell.width + fields.gap.width) - fields.gap.width;
    const float height = float(rows) * (fields.cell.height + fields.gap.height) - fields.gap.height;
    return {width + fields.pad.left + fields.pad.right, std::max(0.f, height) + fields.pad.top + fields.pad.bottom};
}

void Grid::Arrange(Size own) {
    const int columns = Columns(own), count = Count();
    const Size step = {fields.cell.width + fields.gap.width, fields.cell.height + fields.gap.height};
    const float width = float(columns) * step.width - fields.gap.width + fields.pad.left + fields.pad.right;
    const float start = AlignOffset(fields.align, own.width - width) + fields.pad.left;
    int i = 0;
    for (Node* member = First(); member; member = Next(member), i++) {
        const int row = i / columns, missing = std::max(0, columns - (count - row * columns));  // in a short last row
        const float shift = fields.align == Align::Start ? 0 : float(missing) * step.width / 2;
        Put(member, own, start + shift + float(i % columns) * step.width + fields.cell.width / 2,
            fields.pad.top + float(row) * step.height + fields.cell.height / 2);
    }
}

// --- Node's layout methods

bool Node::IsArranged() const {
    return !_placement.anchor.stretchX && !_placement.anchor.stretchY;
}

void Node::MarkLayout() {
    WorldState::Get().layoutStale = true;
    Node* top = this;
    top->_layoutStale = true;
    while (top->_parent && top->_parent->_group) {  // its position, and perhaps the group's size, depend on this node
        top = top->_parent;
        top->_layoutStale = true;
    }
    for (Node* up = _parent; up && !up->_layoutBelow; up = up->_parent) up->_layoutBelow = true;
}

void Node::EnsureLayout() const {
    if (!WorldState::Get().layoutStale) return;
    const Node* top = nullptr;
    for (const Node* node = this; node; node = node->_parent) {
        if (node->_layoutStale) top = node;
    }
    if (!top) return;
    const_cast<Node*>(top)->UpdateLayout(top->_parent ? top->_parent->_size : WorldState::Get().screen, false);
}

Size Node::ResolveSize(Size parent) {
    const auto& [at, depth, scale, rotation, pivot, anchor, inset, wanted, hasSize] = _placement;
    const bool fills = anchor.stretchX && anchor.stretchY;
    Size size = hasSize ? wanted : fills ? parent : Size{};
    if (!hasSize && !fills) {
        for (Component* c = _firstComponent; c; c = c->_next) {
            if (const std::optional<Size> content = c->ContentSize()) {
                size = *content;
                break;
            }
        }
    }
    if (anchor.stretchX) size.width = parent.width - inset.left - inset.right;
    if (anchor.stretchY) size.height = parent.height - inset.top - inset.bottom;
    if (!_group) return size;
    const bool contentWidth = !anchor.stretchX && (!hasSize || wanted.width == 0);
    const bool contentHeight = !anchor.stretchY && (!hasSize || wanted.height == 0);
    if (!contentWidth && !contentHeight) return size;
    const Size content = _group->Content(size);
    return {contentWidth ? content.width : size.width, contentHeight ? content.height : size.height};
}

Point Node::ResolveBase(Size parent, Size own) const {
    const auto& [at, depth, scale, rotation, pivot, anchor, inset, wanted, hasSize] = _placement;
    if (_parent && _parent->_group && IsArranged()) {
        return {_cell.x + (pivot.x - 0.5f) * own.width, _cell.y + (pivot.y - 0.5f) * own.height};
    }
    const Point outer = _parent ? _parent->_placement.pivot : Point{0.5f, 0.5f};
    Point base = {(anchor.place.x - outer.x) * parent.width, (anchor.place.y - outer.y) * parent.height};
    if (anchor.stretchX) base.x = inset.left + pivot.x * own.width - outer.x * parent.width;
    if (anchor.stretchY) base.y = inset.bottom + pivot.y * own.height - outer.y * parent.height;
    return base;
}

void Node::UpdateLayout(Size parent, bool parentChanged) {
    bool changed = false;
    if (_layoutStale || parentChanged) {
        const Size size = ResolveSize(parent);
        const Point base = ResolveBase(parent, size);
        changed = !(size == _size) || _pivotStale;
        if (changed || !(base == _base)) MarkMatrix();
        _size = size;
        _base = base;
        _pivotStale = false;
        if (_group && _group->IsEnabled()) _group->Arrange(size);
    } else if (!_layoutBelow) {
        return;
    }
    _layoutStale = _layoutBelow = false;
    for (Node* child = _firstChild; child; child = child->_next) child->UpdateLayout(_size, changed);
}
