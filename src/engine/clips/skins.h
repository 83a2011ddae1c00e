// Skins (outfits) of a rigged character: pictures named like "girl/o05-hat" in its slots. A node with Skins returns to
// its rest pose before each clip.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/scene/component.h"

class Skins final : public Component {
public:
    using Names = std::map<std::string, std::vector<std::string>>;
    struct Fields {
        std::string skin;                                     // the current one
        std::map<std::string, std::vector<Ref<Node>>> slots;  // the nodes that show a slot
        Names names;                                          // skin name to the slots that it has pictures for
    } fields;

    bool Has(const std::string& skin) const { return fields.names.contains(skin); }
    bool Wear(const std::string& skin);  // false, changing nothing, for an unknown skin
    void OnCreate() override { Wear(fields.skin); }
};
