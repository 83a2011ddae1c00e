// Scene graph node: a named transform in a tree. It owns its children and components.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/object.h"
#include "engine/base/theme.h"
#include "engine/scene/placement.h"

class Component;
class LayoutGroup;
struct ComponentClass;
template <class T>
struct ClassInfo;

// Result of a component lookup: a Ref, or a raw pointer for interfaces that don't derive from Object.
template <class T>
using Found = std::conditional_t<std::is_base_of_v<Object, T>, Ref<T>, T*>;

// Which transform is preserved when a node is reparented.
enum class Keep { Local, World };

class Node final : public Object {
public:
    // The parent owns the new node.
    static Ref<Node> Make(std::string name, Ref<Node> parent, Point at = {});
    explicit Node(std::string name);  // in no scene: for templates
    ~Node() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    std::string Path() const;  // from the root, for log messages

    // --- Tree
    Node* Parent() const { return _parent; }
    Node* FirstChild() const { return _firstChild; }
    Node* Next() const { return _next; }
    int ChildCount() const { return _childCount; }
    Ref<Node> Child(int index) const;         // null if out of range
    std::vector<Ref<Node>> Children() const;  // a snapshot, safe to iterate while the tree changes
    int SiblingIndex() const;
    void SetSiblingIndex(int index);              // 0 is at the back; out of range is in front of all
    void SetParent(Ref<Node> parent, Keep keep);  // as the last child, in front of the others
    bool IsBelow(const Node& ancestor) const;     // also true for the node itself
    // By path, such as "Top/TopNode/TopGold", including inactive nodes. Null if not found.
    Ref<Node> Find(std::string_view path) const;
    Ref<Node> FindBelow(std::string_view name) const;  // the first descendant with this name, depth first

    // --- Activation and lifetime
    bool IsOn() const { return _on; }          // its own flag
    bool IsActive() const { return _active; }  // it and all its ancestors are on, and it is in a scene
    // The hooks of the whole subtree run inside the call.
    void SetOn(bool on);
    // Removes the subtree and makes Refs to it null at once. OnDestroy and deletion follow at the end of the frame.
    void Destroy();
    // Clones the subtree with its components under `parent`. The clone's name ends in "(Clone)".
    Ref<Node> Copy(Ref<Node> parent) const;
    // Copies everything but the name onto an inactive node. Children and components are appended to its own.
    void CopyOnto(Node& to) const;

    // --- Components
    // On an active node, OnCreate and OnEnable run inside the call.
    template <class T>
    Ref<T> Add();
    template <class T>
    Found<T> Get() const;  // the first of this class or one derived from it
    template <class T>
    Found<T> GetAbove() const;  // on this node or the nearest ancestor that has one
    template <class T>
    Found<T> GetBelow() const;  // on this node or a descendant, including inactive ones
    template <class T>
    std::vector<Found<T>> GetAllBelow() const;
    Component* FirstComponent() const { return _firstComponent; }
    Ref<Component> Add(const ComponentClass& type);
    Component* Find(const ComponentClass& type) const;  // of exactly this class, or null

    // --- Transform. Local values are canvas units from the parent's pivot; one world unit is 100 canvas units.
    Point Position() const;
    void SetPosition(Point position);
    void SetX(float x) { SetPosition({x, Position().y}); }
    void SetY(float y) { SetPosition({Position().x, y}); }
    Point At() const { return _placement.at; }  // offset from the anchor
    void SetAt(Point at);
    Point WorldPosition() const;
    void SetWorldPosition(Point position);
    float Depth() const { return _placement.depth; }
    void SetDepth(float depth) { _placement.depth = depth; }
    float WorldDepth() const;
    Point Scale() const { return _placement.scale; }
    void SetScale(Point scale);
    void SetScale(float scale) { SetScale({scale, scale}); }
    float Rotation() const { return _placement.rotation; }
    void SetRotation(float degrees);
    float WorldRotation() const;
    void SetWorldRotation(float degrees);

    Size GetSize() const;  // after layout
    void SetSize(Size size);
    const Placement& GetPlacement() const { return _placement; }
    void SetPlacement(const Placement& placement);
    void SetInset(Insets inset);
    void SetPivot(Point pivot);
    Box LocalBox() const;           // relative to the pivot
    const Matrix& ToWorld() const;  // from local coordinates to the scene's canvas units
    // Converts world units to local canvas units. Returns nullopt at scale 0.
    std::optional<Point> FromWorld(Point position) const;
    static inline uint64_t Moves = 0;  // incremented whenever a world transform may have changed
    // Invalidates the layout. Call it when something that affects this node's size or its parent's layout has changed.
    void MarkLayout();

    // --- Rendering (see draw_order.h)
    float Alpha() const { return _alpha; }  // applies to the whole subtree
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool fades = false;  // an opacity group even while its alpha is 1
    bool clips = false;  // clips its children to its rectangle
    bool flat = false;   // in its subtree draw order ignores depth
    DrawLayer layer{};
    CollisionLayer collisionLayer{};
    std::optional<int> order;         // draw order of the subtree, as one group
    std::optional<int> pictureOrder;  // draw order of this node; descendants inherit it
    const std::string& Tag() const { return *_tag; }
    void SetTag(std::string_view tag);

private:
    friend class Component;
    friend class LayoutGroup;
    friend class NodeCopier;
    friend class WorldState;

    void Link(Node* parent, Node* before);
    void Unlink();
    void Wake();
    void Sleep();
    void ForgetBranch();
    void MarkMatrix();
    Matrix LocalMatrix() const;
    const Matrix& CurrentWorld() const;  // needs an up-to-date layout
    void EnsureLayout() const;
    void UpdateLayout(Size parent, bool parentChanged);
    Size ResolveSize(Size parent);
    Point ResolveBase(Size parent, Size own) const;
    bool IsArranged() const;

    std::string _name;
    const std::string* _tag;
    Node *_parent = nullptr, *_firstChild = nullptr, *_lastChild = nullptr, *_next = nullptr, *_previous = nullptr;
    int _childCount = 0;
    Component* _firstComponent = nullptr;
    LayoutGroup* _group = nullptr;  // the component that arranges the children
    Node* _clone = nullptr;         // its counterpart, while a copy is being made

    Placement _placement;
    Size _size;   // after layout
    Point _base;  // origin of `at`, relative to the parent's pivot
    Point _cell;  // centre assigned by the parent's layout group
    mutable Matrix _world;
    float _alpha = 1;
    bool _on = true, _active = false, _gone = false;
    mutable bool _matrixStale = true;
    bool _layoutStale = true, _layoutBelow = false, _pivotStale = false;
};

#include "engine/scene/component.h"
