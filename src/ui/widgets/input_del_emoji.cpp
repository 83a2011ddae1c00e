#include "ui/widgets/input_del_emoji.h"

#include <regex>

#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/text/unicode.h"
#include "engine/ui/text_input.h"

namespace {

const Registered<InputDelEmoji> InputDelEmojiClass("InputDelEmoji");

void Mirror(Ref<Node> text, const std::string& words) {
    if (text) text->Get<Text>()->SetText(words);
}

}  // namespace

void InputDelEmoji::OnCreate() {
    for (const char* pattern : {R"(\p{Cs})", R"(\p{Co})", R"(\p{Cn})", R"([\u2702-\u27B0])"}) AddPatterns(pattern);
    const Ref<TextInput> input = node->Get<TextInput>();
    input->onLetter = {this, [this](const std::string&, char32_t letter) { return BEmoji(letter) ? U'\0' : letter; }};
    input->onEndEdit.Add({this, [this](const std::string& words) { Mirror(fields.tex, words); }});
    input->onChange.Add({this, [this](const std::string& words) { Mirror(fields.tex1, words); }});
}

bool InputDelEmoji::BEmoji(char32_t letter) const {
    const char32_t unit = letter > 0xFFFF ? 0xD800 : letter;  // it would arrive as a pair of surrogates
    return std::ranges::any_of(_patterns, [unit](const std::string& pattern) {
        if (pattern.starts_with(R"(\p{)")) return pattern.substr(3, 2) == GeneralCategory(unit);
        return std::regex_search(std::wstring(1, wchar_t(unit)),
                                 std::wregex(std::wstring(pattern.begin(), pattern.end())));
    });
}
