// A picture that the code chooses by its name and folder.
#pragma once
#include <string>

#include "engine/scene/component.h"

class DynamicStringImage final : public Component {
public:
    // An unknown one leaves what is shown, with a line in the log.
    void SetSpriteByName(const std::string& assetName, const std::string& groupName);
};
