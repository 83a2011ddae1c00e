// Text input filter that rejects emoji and other characters that fonts or other devices may not support.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/part.h"

class InputDelEmoji final : public Component {
public:
    struct Fields {
        Ref<Node> tex, tex1;  // texts that mirror the input: when editing ends, and at every change
    } fields;

    // A regular expression for one UTF-16 unit, or a Unicode category such as "\p{Co}".
    void AddPatterns(std::string pattern) { _patterns.push_back(std::move(pattern)); }
    bool BEmoji(char32_t character) const;

    void OnCreate() override;

    // Not called by the game
    void ClearPatterns() { _patterns.clear(); }

private:
    std::vector<std::string> _patterns;
};
