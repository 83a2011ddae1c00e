// Text label component, localised by key and styled by the theme.
#pragma once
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
        std::string key, text;            // one of them: a key like "^play", or literal text
        std::vector<std::string> values;  // for {0}, {1}: text or keys
        TextStyle style{};
        Tone tone{};
        std::optional<Color> color;  // overrides the style's colour
        float size = 38;             // below 1: fraction of the node's height
        Align align = Align::Middle;
        int lines = 1;  // at most; longer text shrinks
        float lineSpacing = 1;
        std::string file;  // the key's string file, if not the game's default
        std::string font;  // "Ja": always use this language's fonts
        bool operator==(const Fields&) const = default;
    } fields;

    void SetText(std::string words);
    void SetKey(std::string key, std::vector<std::string> values = {});
    std::string Words() const;  // the translated and formatted text
    void SetAlpha(float alpha);
    Color GetColor() const;  // falls back to the style's colour

    void OnEnable() override;
    void OnDisable() override;
    void Draw(DrawList& list, const Matrix& toScreen) override;
    void Prepare() override;
    std::optional<Size> ContentSize() override;

private:
    void LayOutAgain(Size box);

    std::shared_ptr<const TextLayout> _layout;  // cached for the three members below
    Fields _made;
    Size _box;
    int _version = 0;
};

// Sets the function that translates keys; call it at each change of language. Visible texts update at once.
void SetTranslator(std::function<std::string(const std::string& key, const std::string& file)> translator);
// Replaces {0}, {1} with the values, and a backslash followed by n with a line break.
std::string FormatText(std::string_view words, const std::vector<std::string>& values);
