// Templates (prefabs) of views, widgets, effects and scenes, from content/views. Each is built once as a node tree
// outside any scene, and cloned for every instance.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

class Template : public Object {
public:
    const std::string& Key() const { return _key; }  // "PopView/LevelsReady"
    const Node& Root() const { return *_root; }
    // Creates an instance. Under an active parent its hooks run inside the call.
    Ref<Node> Copy(Ref<Node> parent) const { return _root->Copy(parent); }

    // By key, with or without ".prefab". Logs an error and returns null if it is missing. A broken template logs the
    // reason and shows a placeholder.
    static Ref<Template> Find(std::string_view key);
    // Frees templates for which `isUsed` is false, except those that others `use`. Find rebuilds them on demand.
    static void FreeUnused(bool (*isUsed)(const Template&));
    // Unregistered component classes named by the templates built so far, each with the key of one such template.
    static const std::map<std::string, std::string>& MissingClasses();

private:
    friend class TemplateBuilder;
    std::string _key;
    std::unique_ptr<Node> _root;
    bool _fillsScreen = false;  // only as a root; nested in another template it has no size of its own
    bool _isPiece = false;      // another template uses it
};
