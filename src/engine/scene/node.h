// A thing of the scene: a named place in a tree that owns its children and components.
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

// What a component is handed out as: a safe reference, or a plain pointer for roles that are no objects of their own.
template <class T>
using Found = std::conditional_t<std::is_base_of_v<Object, T>, Ref<T>, T*>;

// What stays as it was when a node gets another parent.
enum class Keep { Local, World };

class Node final : public Object {
public:
    // Below a parent that is active in the scene its hooks run inside the call.
    static Ref<Node> Make(std::string name, Ref<Node> parent, Point at = {});
    explicit Node(std::string name);  // outside every scene: for templates
    ~Node() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    std::string Path() const;  // from the root, for messages

    // --- Tree
    Node* Parent() const { return _parent; }
    Node* FirstChild() const { return _firstChild; }
    Node* Next() const { return _next; }
    int ChildCount() const { return _childCount; }
    Ref<Node> Child(int place) const;             // none beyond the end
    std::vector<Ref<Node>> Children() const;      // as they are now
    int SiblingIndex() const;                     // among its siblings
    void SetSiblingIndex(int place);              // back to front; beyond the end: in front of all
    void SetParent(Ref<Node> parent, Keep keep);  // in front of the parent's other children
    bool IsBelow(const Node& ancestor) const;     // or the same
    // "Top/TopNode/TopGold": through inactive children too. None when there is no such node.
    Ref<Node> Find(std::string_view path) const;
    Ref<Node> FindBelow(std::string_view name) const;  // anywhere below, the first by tree order

    // --- Life
    bool IsOn() const { return _on; }          // its own flag
    bool IsActive() const { return _active; }  // it and all above are on, and it stands in the scene
    // The hooks of the whole branch run inside the call.
    void SetOn(bool on);
    // At once it leaves the tree and reads as none everywhere; its memory goes at the end of the frame.
    void Destroy();
    // A copy of the branch with its components, below `parent`; named "(Clone)".
    Ref<Node> Copy(Ref<Node> parent) const;
    // Gives all of it but the name to a node that isn't active yet; what that one already holds stays below.
    void CopyOnto(Node& to) const;

    // --- Components
    template <class T>
    Ref<T> Add();
    template <class T>
    Found<T> Get() const;  // the first of this class or one derived from it
    template <class T>
    Found<T> GetAbove() const;  // here or in the nearest parent
    template <class T>
    Found<T> GetBelow() const;  // here or below, inactive ones too
    template <class T>
    std::vector<Found<T>> GetAllBelow() const;
    Component* FirstComponent() const { return _firstComponent; }
    Ref<Component> Add(const ComponentClass& type);

    // --- Place. Local values are canvas units from the parent's pivot, world values units of 100 of them.
    Point Position() const;
    void SetPosition(Point position);
    void SetX(float x) { SetPosition({x, Position().y}); }
    void SetY(float y) { SetPosition({Position().x, y}); }
    Point At() const { return _placement.at; }  // from the anchor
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

    Size GetSize() const;  // laid out
    void SetSize(Size size);
    const Placement& GetPlacement() const { return _placement; }
    void SetPlacement(const Placement& placement);
    void SetInset(Insets inset);
    void SetPivot(Point pivot);
    Box LocalBox() const;           // around the pivot
    const Matrix& ToWorld() const;  // from around the pivot to canvas units of the scene
    // World units to canvas units around this node's pivot; none where it is scaled to nothing.
    std::optional<Point> FromWorld(Point position) const;
    static inline uint64_t Moves = 0;  // goes up whenever a place in the world may have changed
    // Something that its size or its parent's layout hangs on has changed.
    void MarkLayout();

    // --- Looks
    float Alpha() const { return _alpha; }  // of the branch
    void SetAlpha(float alpha) { _alpha = alpha; }
    bool fades = false;  // an opacity group even while its alpha is 1
    bool clips = false;  // what its children draw outside its box is cut off
    bool flat = false;   // below it the tree alone decides who lies in front, not the depth
    DrawLayer layer{};
    CollisionLayer collisionLayer{};
    std::optional<int> order;         // draws the branch by this number
    std::optional<int> pictureOrder;  // draws its own picture by this one; the default below it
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
    const Matrix& CurrentWorld() const;  // of a tree that is laid out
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
    LayoutGroup* _group = nullptr;  // its component that places the children
    Node* _clone = nullptr;         // while a copy is made: the new one

    Placement _placement;
    Size _size;   // laid out
    Point _base;  // where `at` counts from, around the parent's pivot
    Point _cell;  // middle of the place that the parent's layout gives
    mutable Matrix _world;
    float _alpha = 1;
    bool _on = true, _active = false, _gone = false;
    mutable bool _matrixStale = true;
    bool _layoutStale = true, _layoutBelow = false, _pivotStale = false;
};

#include "engine/scene/component.h"
