#include "engine/ui/pointer.h"

#include <algorithm>
#include <array>

#include "engine/platform/input.h"
#include "engine/scene/draw_order.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

const Registered<EventSystem> EventSystemClass("EventSystem");

constexpr float DragThreshold = 20;  // in canvas units

// --- Hit testing

class HitTest {
public:
    HitTest(Point position, Node* within) : _position(position), _within(within) {}
    Node* Run() {
        _items.clear();
        ListWorld(_items);
        return FindFrom(0);
    }

private:
    Node* FindFrom(size_t first) {
        for (size_t i = _items.size(); i-- > first;) {
            const DrawItem item = _items[i];
            if (Node* found = item.branch ? FindInBranch(item) : Catches(*item.node) ? item.node : nullptr)
                return found;
        }
        return nullptr;
    }
    Node* FindInBranch(const DrawItem& branch) {
        const size_t first = _items.size();
        Node* found = nullptr;
        if (!branch.node->clips || IsInBox(*branch.node)) {
            ListBranch(branch, _items);
            found = FindFrom(first);
            _items.resize(first);
        }
        return !found && branch.node->clips && Catches(*branch.node) ? branch.node : found;
    }
    bool IsInBox(const Node& node) const {
        const auto at = node.FromWorld(_position);
        return at && node.LocalBox().Contains(*at);
    }
    bool Catches(const Node& node) const {
        if (!node.FirstComponent() || (_within && !node.IsBelow(*_within))) return false;
        const auto at = node.FromWorld(_position);
        if (!at) return false;
        for (Component* c = node.FirstComponent(); c; c = c->Next()) {
            if (c->IsLive() && c->CatchesTouch(*at)) return true;
        }
        return false;
    }

    const Point _position;
    Node* const _within;
    static inline std::vector<DrawItem> _items;  // reused to avoid allocations
};

// --- Event dispatch

template <class Role>
Ref<Node> FindRole(Ref<Node> from) {
    for (Node* node = from.Get(); node; node = node->Parent()) {
        for (Component* c = node->FirstComponent(); c; c = c->Next()) {
            if (c->IsLive() && dynamic_cast<Role*>(c)) return node;
        }
    }
    return nullptr;
}

template <class Role, class Call>
void Dispatch(const Ref<Node>& node, Call call) {
    if (!node) return;
    std::array<Ref<Component>, 8> receivers;  // a snapshot: handlers may add or remove components
    size_t count = 0;
    for (Component* c = node->FirstComponent(); c && count < receivers.size(); c = c->Next()) {
        if (c->IsLive() && dynamic_cast<Role*>(c)) receivers[count++] = c;
    }
    for (size_t i = 0; i < count; i++) {
        if (receivers[i]) Guarded([&] { call(*dynamic_cast<Role*>(receivers[i].Get())); });
    }
}
template <class Role>
void Dispatch(const Ref<Node>& node, void (Role::*event)(const PointerEvent&), const PointerEvent& what) {
    Dispatch<Role>(node, [&](Role& role) { (role.*event)(what); });
}

struct Press {
    int id;
    Ref<Node> pressed, clicked, dragged;  // receivers of the up, click and drag events
    std::vector<Ref<Node>> entered;       // from the touched node upwards
    Point way;                            // movement since the press
    bool drags = false;
};
std::vector<Press> Presses;

void Enter(Press& press, const PointerEvent& event) {
    std::vector<Ref<Node>> now;
    for (Node* node = event.target.Get(); node; node = node->Parent()) {
        if (node->Get<EnterRole>()) now.push_back(node);
    }
    const auto before = std::exchange(press.entered, now);
    for (const Ref<Node>& node : now) {
        if (std::ranges::find(before, node) == before.end()) Dispatch(node, &EnterRole::OnPointerEnter, event);
    }
}

void Begin(const PointerEvent& event) {
    Press press{event.id, FindRole<PressRole>(event.target), FindRole<ClickRole>(event.target),
                FindRole<DragRole>(event.target)};
    Enter(press, event);
    bool isTaken = false;
    Dispatch<DragRole>(press.dragged, [&](DragRole& drag) { isTaken |= drag.OnTouch(event); });
    if (isTaken) press.pressed = press.clicked = nullptr;
    Dispatch(press.pressed, &PressRole::OnPointerDown, event);
    Presses.push_back(press);
}

void Release(Press& press, const PointerEvent& event) {
    Dispatch(std::exchange(press.pressed, nullptr), &PressRole::OnPointerUp, event);
}

// Returns the nearest node that wants a drag in this direction, or else `nearest`.
Ref<Node> FindDragged(const Ref<Node>& nearest, const PointerEvent& event) {
    for (Ref<Node> node = nearest; node; node = FindRole<DragRole>(node->Parent())) {
        bool wants = true;
        Dispatch<DragRole>(node, [&](DragRole& drag) { wants &= drag.WantsDrag(event); });
        if (wants) return node;
    }
    return nearest;
}

void Move(Press& press, PointerEvent event) {
    press.way += event.moved;
    const float way = Length(press.way);
    if (!press.drags && press.dragged && way > DragThreshold) {
        press.drags = true;
        press.clicked = nullptr;
        event.moved = press.way;
        press.dragged = FindDragged(press.dragged, event);
        event.moved = press.way * (1 - DragThreshold / way);  // so that slow drags don't begin with a jump
        Dispatch(press.dragged, &DragRole::OnBeginDrag, event);
        Release(press, event);
    }
    Enter(press, event);
    if (press.drags) Dispatch(press.dragged, &DragRole::OnDrag, event);
}

void End(Press& press, const PointerEvent& event, bool clicks) {
    Release(press, event);
    if (clicks && press.clicked && FindRole<ClickRole>(event.target) == press.clicked) {
        Dispatch(press.clicked, &ClickRole::OnPointerClick, event);
    }
    if (press.drags) Dispatch(press.dragged, &DragRole::OnEndDrag, event);
}

void RunPointer() {
    std::erase_if(Presses, [](const Press& press) {  // stale: the touch is gone or its id was reused
        const Touch* touch = GameInput().Find(press.id);
        return !touch || touch->phase == TouchPhase::Began;
    });
    for (const Touch& touch : GameInput().touches) {
        const auto press = std::ranges::find(Presses, touch.id, &Press::id);
        const Ref<Node> alone = EventSystem::alone;
        const bool isOn = alone || EventSystem::TakesTouches();  // a handler may have switched it off
        if (press == Presses.end() ? touch.phase != TouchPhase::Began || !isOn
                                   : touch.phase == TouchPhase::Held && isOn)
            continue;
        const PointerEvent event = {touch.id, touch.position, touch.moved, TopmostAt(touch.position, alone)};
        if (press == Presses.end()) {
            Begin(event);
            continue;
        }
        const bool isCancelled = !isOn || touch.phase == TouchPhase::Cancelled;
        if (!isCancelled && touch.moved != Point()) Move(*press, event);
        if (!isCancelled && touch.phase != TouchPhase::Ended) continue;
        End(*press, event, !isCancelled);
        Presses.erase(press);
    }
}
const FrameStep Running(FramePhase::Pointer, RunPointer);

Ref<EventSystem> CurrentSystem;

}  // namespace

void EventSystem::OnCreate() {
    CurrentSystem = this;
}

Ref<EventSystem> EventSystem::Current() {
    return CurrentSystem;
}

bool EventSystem::TakesTouches() {
    return !alone && (!CurrentSystem || CurrentSystem->IsLive());
}

Ref<Node> TopmostAt(Point position, Ref<Node> within) {
    return HitTest(position, within.Get()).Run();
}

bool IsOverUi(const Touch& touch) {
    return bool(TopmostAt(touch.position));
}
