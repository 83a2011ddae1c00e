/*
 * Filters out emoji and similar characters as they are entered and copies the text to two optional
 * labels, one when editing ends and one at each change. OnCreate sets up the patterns and the
 * listeners, and BEmoji tests a letter against the patterns.
 */
#include "ui/widgets/input_del_emoji.h"

#include <regex>

#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/text/unicode.h"
#include "engine/ui/text_input.h"

namespace {

const Registered<InputDelEmoji> InputDelEmojiClass("InputDelEmoji");

void Mirror(Ref<Node> label, const std::string& text) {
    if (label) label->Get<Text>()->SetText(text);
}

}  // namespace

void InputDelEmoji::OnCreate() {
    for (const char* pattern : {R"(\p{Cs})", R"(\p{Co})", R"(\p{Cn})", R"([\u2702-\u27B0])"}) AddPatterns(pattern);
    const Ref<TextInput> input = node->Get<TextInput>();
    input->onLetter = {
        this, [this](const std::string&, char32_t character) { return BEmoji(character) ? U'\0' : character; }};
    input->onEndEdit.Add({this, [this](const std::string& text) { Mirror(fields.tex, text); }});
    input->onChange.Add({this, [this](const std::string& text) { Mirror(fields.tex1, text); }});
}

bool InputDelEmoji::BEmoji(char32_t character) const {
    // U+1F600 is judged as 0xD800, whose category is Cs, so the first pattern matches every
    // character above 0xFFFF.
    const char32_t unit = character > 0xFFFF ? 0xD800 : character;  // it would arrive as a pair of surrogates
    return std::ranges::any_of(_patterns, [unit](const std::string& pattern) {
        // std::regex knows no \p classes, so the two letters in the braces, such as Cs, are
        // compared with the character's category.
        if (pattern.starts_with(R"(\p{)")) return pattern.substr(3, 2) == GeneralCategory(unit);
        return std::regex_search(std::wstring(1, wchar_t(unit)),
                                 std::wregex(std::wstring(pattern.begin(), pattern.end())));
    });
}
