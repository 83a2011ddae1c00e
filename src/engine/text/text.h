// Words on a node, in the looks of the whole game.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/graphics/drawable.h"
#include "engine/scene/layout.h"

struct TextLayout;

class Text final : public Drawable {
public:
    struct Fields {
        std::string key, text;            // one of them: "^play", or the words themselves
        std::vector<std::string> values;  // for {0}, {1}: words or keys
        TextStyle style{};
        Tone tone{};
        std::optional<Color> color;  // else that of the style
        float size = 38;             // below 1: share of the node's height
        Align align = Align::Middle;
        int lines = 1;  // at most; what is longer gets smaller
        float lineSpacing = 1;
        std::string file;  // the string file of its key, if not the game's
        std::string font;  // "Ja": always the fonts of this language
        bool operator==(const Fields&) const = default;
    } fields;

    void SetText(std::string words);
    void SetKey(std::string key, std::vector<std::string> values = {});
    std::string Words() const;  // what it shows
    void SetAlpha(float alpha);
    Color GetColor() const;  // that of its style where none is given

    void OnEnable() override;
    void OnDisable() override;
    void Draw(DrawList& list, const Matrix& toScreen) override;
    void Prepare() override;
    std::optional<Size> ContentSize() override;

private:
    void LayOutAgain(Size box);

    std::shared_ptr<const TextLayout> _layout;  // of what follows
    Fields _made;
    Size _box;
    int _version = 0;
};

// Where keys get their words from, at each change of language. Texts that are shown follow at once.
void SetWords(std::function<std::string(const std::string& key, const std::string& file)> source);
// Puts the values in place of {0}, {1}, and a line break in place of a backslash with the letter n.
std::string FormatText(std::string_view words, const std::vector<std::string>& values);
