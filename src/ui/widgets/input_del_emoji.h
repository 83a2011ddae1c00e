// Keeps letters out of a text input that fonts and other players' devices can't be trusted with.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/part.h"

class TextInput;

class InputDelEmoji final : public Component {
public:
    struct Fields {
        Ref<Node> tex, tex1;  // texts that mirror the input: when editing ends, and at every change
    } fields;

    // A regular expression for one UTF-16 unit, or a Unicode category such as "\p{Co}".
    void AddPatterns(std::string pattern) { _patterns.push_back(std::move(pattern)); }
    void ClearPatterns() { _patterns.clear(); }
    bool BEmoji(char32_t letter) const;

    void OnCreate() override;

private:
    std::vector<std::string> _patterns;
};
