// What a jointed figure wears: pictures named like "girl/o05-hat" in its slots. Its clips return to the rest pose
// before the next one begins.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/scene/component.h"

class Skins final : public Component {
public:
    using Names = std::map<std::string, std::vector<std::string>>;
    struct Fields {
        std::string skin;                                     // worn
        std::map<std::string, std::vector<Ref<Node>>> slots;  // the nodes that show a slot
        Names names;                                          // of the skins, with the slots that each has pictures for
    } fields;

    bool Has(const std::string& skin) const { return fields.names.contains(skin); }
    bool Wear(const std::string& skin);  // false, and all stays as it is, where there is no such skin
    void OnCreate() override { Wear(fields.skin); }
};
