/*
 * Builds node trees from parsed template files and keeps them in a store by key. A lookup that
 * misses builds the template on the spot, and a "use" inside it leads back into the same lookup,
 * so a nested template is finished before it is copied into the node that names it. Node fields
 * and children are applied while the JSON is walked; component fields are queued and read at the
 * end. Problems are logged and building goes on. The store has no lock, unlike the cache of parsed
 * files.
 */
#include "engine/assets/template.h"

#include <algorithm>
#include <cctype>
#include <unordered_map>
#include <vector>

#include "engine/assets/template_files.h"
#include "engine/base/log.h"
#include "engine/data/enum_names.h"
#include "engine/scene/component.h"
#include "engine/scene/registered.h"

namespace {

struct Store {
    std::unordered_map<std::string, std::unique_ptr<Template>> templates;
    std::map<std::string, std::string> missingClasses;
    static Store& Get() {
        static Store& store = *new Store;  // leaked, since destroying its nodes needs other statics
        return store;
    }
};

// Places run from 0 to 1, left to right and bottom to top. The flags stretch along x and y:
// "stretch-top" spans the width at y = 1.
const std::pair<std::string_view, Anchor> Anchors[] = {{"center", {{0.5f, 0.5f}}},
                                                       {"top", {{0.5f, 1}}},
                                                       {"bottom", {{0.5f, 0}}},
                                                       {"left", {{0, 0.5f}}},
                                                       {"right", {{1, 0.5f}}},
                                                       {"top-left", {{0, 1}}},
                                                       {"top-right", {{1, 1}}},
                                                       {"bottom-left", {{0, 0}}},
                                                       {"bottom-right", {{1, 0}}},
                                                       {"stretch", {{0.5f, 0.5f}, true, true}},
                                                       {"stretch-x", {{0.5f, 0.5f}, true, false}},
                                                       {"stretch-y", {{0.5f, 0.5f}, false, true}},
                                                       {"stretch-top", {{0.5f, 1}, true, false}},
                                                       {"stretch-bottom", {{0.5f, 0}, true, false}},
                                                       {"stretch-left", {{0, 0.5f}, false, true}},
                                                       {"stretch-right", {{1, 0.5f}, false, true}}};

template <class T>
bool Read(const Value& from, T& to) {
    return ReadRecord(from, to).empty();
}

const Value& Placeholder() {
    static const Value broken = ParseJson(R"({"alpha": 1, "children": [{"name": "Broken", "size": [700, 160],
        "Image": {"color": "#f04a70"}, "Text": {"text": "This view is broken. The log says why.", "size": 40}}]})");
    return broken;
}

// Clears the Text field that `fields` overrides: setting `key` clears `text`, and the other way round.
const Value& OverriddenText(const Value& fields) {
    // Example: a piece's Text has a key, and the node using it sets "text". Reading {"key": ""}
    // first drops the inherited key.
    static const Value nothing, text = Value::Map{{"text", ""}}, key = Value::Map{{"key", ""}};
    return fields.Has("key") ? text : fields.Has("text") ? key : nothing;
}

// Parsers of a node's own fields. They return false for an invalid value.
using ReadField = bool (*)(const Value& from, Node& node, Placement& placement);
// Placement fields are collected in `placement`, which Apply writes back once; the others change
// the node at once. Name, active, alpha and tag call their setter before the type check, so it has
// run even when the value is reported as invalid.
const std::pair<std::string_view, ReadField> Fields[] = {
    {"at", [](const Value& from, Node&, Placement& to) { return Read(from, to.at); }},
    {"size", [](const Value& from, Node&, Placement& to) { return to.hasSize = Read(from, to.size); }},
    {"anchor", [](const Value& from, Node&, Placement& to) { return ReadEnum(from, to.anchor, Anchors); }},
    {"inset", [](const Value& from, Node&, Placement& to) { return Read(from, to.inset); }},
    {"pivot",
     [](const Value& from, Node&, Placement& to) {
         // Tries an anchor name first, then a plain point. Only the place of the anchor counts:
         // "stretch-top" gives the pivot {0.5, 1}.
         Anchor anchor;
         if (!ReadEnum(from, anchor, Anchors)) return Read(from, to.pivot);
         to.pivot = anchor.place;
         return true;
     }},
    {"scale", [](const Value& from, Node&, Placement& to) { return Read(from, to.scale); }},
    {"turn", [](const Value& from, Node&, Placement& to) { return Read(from, to.rotation); }},
    {"name",
     [](const Value& from, Node& node, Placement&) {
         node.SetName(from.Text());
         return from.IsText();
     }},
    {"active",
     [](const Value& from, Node& node, Placement&) {
         node.SetOn(from.Bool(true));
         return from.IsBool();
     }},
    {"alpha",
     [](const Value& from, Node& node, Placement&) {
         node.SetAlpha(float(from.Real(1)));
         node.fades = true;
         return from.IsNumber();
     }},
    {"tag",
     [](const Value& from, Node& node, Placement&) {
         node.SetTag(from.Text());
         return from.IsText();
     }},
    {"order", [](const Value& from, Node& node, Placement&) { return Read(from, node.order); }},
    {"layer", [](const Value& from, Node& node, Placement&) { return Read(from, node.layer); }},
    {"collisionLayer", [](const Value& from, Node& node, Placement&) { return Read(from, node.collisionLayer); }}};

}  // namespace

// Builds the node tree of one file: nodes first, then component fields, which may refer to any node.
class TemplateBuilder {
public:
    // Stores the template before building it, so that one that uses itself, directly or through
    // others, finds an entry without a root instead of recursing forever. `file` must live until
    // Build returns, since queued changes point into its tree. A missing file gives null without a
    // log entry; the callers report it.
    static Template* Find(std::string_view key) {
        if (key.ends_with(".prefab")) key.remove_suffix(7);
        auto& templates = Store::Get().templates;
        if (const auto known = templates.find(std::string(key)); known != templates.end()) return known->second.get();
        const auto file = ReadTemplateFile(std::string(key));
        if (!file->exists) return nullptr;
        Template& made = *templates.emplace(key, std::make_unique<Template>()).first->second;
        made._key = key;
        TemplateBuilder(made).Build(*file);
        return &made;
    }
    // Nothing resets `_isPiece`, so a template that another one has used stays in the store for
    // good.
    static void FreeUnused(bool (*isUsed)(const Template&)) {
        std::erase_if(Store::Get().templates,
                      [isUsed](const auto& entry) { return !entry.second->_isPiece && !isUsed(*entry.second); });
    }

private:
    explicit TemplateBuilder(Template& made) : _made(made) {}

    void Build(const TemplateFile& file) {
        // "PopView/LevelsReady" names its root "LevelsReady". Without a slash, npos + 1 is 0 and
        // the whole key is the name.
        auto root = std::make_unique<Node>(_made._key.substr(_made._key.rfind('/') + 1));
        if (file.error.empty()) {
            _made._fillsScreen = !file.tree.Has("size") && !file.tree.Has("anchor");
            Fill(*root, file.tree);
        } else {
            LogError("{}.json: {}", _made._key, file.error);
            _made._fillsScreen = true;
            Apply(*root, Placeholder());
        }
        ReadComponents();
        // Must follow Fill, which may clear `_fillsScreen` and resets the anchor of a root that
        // uses a full-screen piece.
        if (_made._fillsScreen) SetAnchor(*root, {{0.5f, 0.5f}, true, true});
        // Set last: a null root tells Fill that the template is still being built.
        _made._root = std::move(root);
    }

    // Copies the used template first and applies the node's own fields over it, so that they win.
    // The piece already has its component fields, since Find gave it a builder of its own.
    void Fill(Node& node, const Value& from) {
        if (const Value& use = from["use"]; !use.IsNull()) {
            Template* piece = Find(use.Text());
            if (piece && piece->_root) {
                piece->_isPiece = true;
                piece->_root->CopyOnto(node);
                if (piece->_fillsScreen) {
                    // Undoes the stretch that Build gave the piece's root. The node's own anchor,
                    // if any, is applied below.
                    SetAnchor(node, {});
                } else if (!node.Parent()) {
                    // This root takes its size or anchor from the piece, so Build must not stretch
                    // it, though its own file names neither.
                    _made._fillsScreen = false;
                }
            } else {
                LogProblem(node, "\"{}\" {}", use.Text(), piece ? "contains itself" : "is no template");
                Apply(node, Placeholder());
            }
        }
        Apply(node, from);
    }

    // Overrides only what `more` names, so it also serves for the placeholder and for changes
    // under "set". A capital first letter marks a component.
    void Apply(Node& node, const Value& more) {
        Placement placement = node.GetPlacement();
        for (const auto& [name, value] : more.Members()) {
            if (std::isupper(uint8_t(name[0]))) {
                ApplyComponent(node, name, value);
            } else if (name != "use" && name != "set" && name != "children") {
                const auto field = std::ranges::find(Fields, name, &std::pair<std::string_view, ReadField>::first);
                if (field == std::end(Fields)) {
                    LogProblem(node, "unknown field \"{}\"", name);
                } else if (!field->second(value, node, placement)) {
                    LogProblem(node, "\"{}\" is not in its form", name);
                }
            }
        }
        node.SetPlacement(placement);
        for (const Value& child : more["children"].Items()) {
            const Ref<Node> made = Node::Make(child["name"].Text(), &node);
            Fill(*made, child);
        }
        // Comes after the children, so that a path can lead to a copied node or to one just made.
        // Component changes queued here are also read later than the children's own, and so
        // override them.
        for (const auto& [path, change] : more["set"].Members()) {
            const Ref<Node> target = FindFrom(node, path);
            if (target) {
                Apply(*target, change);
            } else {
                LogProblem(node, "set: there is no \"{}\" inside", path);
            }
        }
    }

    // Null removes a component, such as one copied from a piece. An empty object adds it if absent
    // and queues nothing. An existing component is kept, and the given fields are read over it. An
    // unknown class is not logged but recorded, with the first template that names it.
    void ApplyComponent(Node& node, const std::string& name, const Value& fields) {
        const ComponentClass* type = FindClass(name);
        if (!type) {
            if (!fields.IsNull()) Store::Get().missingClasses.emplace(name, _made._key);
            return;
        }
        Component* component = node.Find(*type);
        if (fields.IsNull()) {
            if (component) component->Destroy();
            return;
        }
        if (!component) component = node.Add(*type).Get();
        if (fields.Size() > 0) _changes.push_back({component, &fields});
    }

    void ReadComponents() {
        for (const auto& [changed, fields] : _changes) {
            Component* component = changed.Get();
            if (!component) continue;  // removed again
            const ComponentClass& type = component->Class();
            const TemplateScope scope(*component->node);
            if (type.name == "Text") type.read(OverriddenText(*fields), *component);
            // `read` returns the name of a wrong field, or an empty string. Without it the class
            // takes no fields, so the first one given is reported; there is one, since
            // ApplyComponent queues no empty set.
            const std::string wrong = type.read ? type.read(*fields, *component) : fields->Members()[0].key;
            if (!wrong.empty()) LogProblem(*component->node, "{}.{} is unknown or not in its form", type.name, wrong);
        }
    }

    static void SetAnchor(Node& node, Anchor anchor) {
        Placement placement = node.GetPlacement();
        placement.anchor = anchor;
        node.SetPlacement(placement);
    }

    template <class... A>
    void LogProblem(const Node& node, fmt::format_string<A...> what, A&&... values) const {
        LogError("{}.json: {}{}", _made._key, Where(node), fmt::format(what, std::forward<A>(values)...));
    }
    // An unnamed node with sibling index 2 under "Panel" gives "Panel/#2: ". The recursion returns
    // "Panel: ", whose last two characters are cut before the next part is added. The root adds
    // nothing, as the key stands for it.
    static std::string Where(const Node& node) {
        if (!node.Parent()) return "";
        const std::string name = node.Name().empty() ? fmt::format("#{}", node.SiblingIndex()) : node.Name();
        const std::string outer = Where(*node.Parent());
        return outer.empty() ? name + ": " : outer.substr(0, outer.size() - 2) + "/" + name + ": ";
    }

    struct Change {
        Ref<Component> component;
        const Value* fields;
    };
    Template& _made;
    std::vector<Change> _changes;
};

// The store keeps ownership: FreeUnused goes by `isUsed` and the piece flag, not by the Refs
// handed out.
Ref<Template> Template::Find(std::string_view key) {
    Template* found = TemplateBuilder::Find(key);
    if (!found) LogError("there is no template \"{}\"", key);
    return found;
}

void Template::FreeUnused(bool (*isUsed)(const Template&)) {
    TemplateBuilder::FreeUnused(isUsed);
}

const std::map<std::string, std::string>& Template::MissingClasses() {
    return Store::Get().missingClasses;
}
