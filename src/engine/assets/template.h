// Views, their pieces, effects and scenes as content/views describes them. Each becomes a branch outside every scene,
// made once and then copied.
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
    // An instance; its hooks run inside the call.
    Ref<Node> Copy(Ref<Node> parent) const { return _root->Copy(parent); }

    // By key, with or without ".prefab". None and a line in the log where there is none; a broken one has its reason in
    // the log and shows a placeholder.
    static Ref<Template> Find(std::string_view key);
    // Frees those that `isUsed` says no to, but no pieces of others. They can be found again.
    static void FreeUnused(bool (*isUsed)(const Template&));
    // Classes of components that templates found so far name and the program lacks: each with one of these templates.
    static const std::map<std::string, std::string>& MissingClasses();

private:
    friend class TemplateBuilder;
    std::string _key;
    std::unique_ptr<Node> _root;
    bool _fillsScreen = false;  // as a root alone; as a piece it has no size of its own
    bool _isPiece = false;
};
