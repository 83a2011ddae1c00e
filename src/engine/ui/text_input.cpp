#include "engine/ui/text_input.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "engine/graphics/image.h"
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

const Registered<TextInput> InputClass("Input");

int CharCount(const std::string& text) {
    return int(std::ranges::count_if(text, IsCharStart));
}

void Append(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += char(character);
        return;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr uint8_t Starts[] = {0, 0xC0, 0xE0, 0xF0};
    text += char(Starts[more] | character >> 6 * more);
    for (int i = more - 1; i >= 0; i--) text += char(0x80 | (character >> 6 * i & 0x3F));
}

}  // namespace

void TextInput::OnCreate() {
    if (_words.empty() && _text && _text->fields.key.empty()) _words = _text->fields.text;
    if (_placeholder) _placeholder->SetOn(_words.empty());
}

void TextInput::SetWords(const std::string& words) {
    if (_words == words) return;
    _words = words;
    if (_text) _text->SetText(words);
    if (_placeholder) _placeholder->SetOn(words.empty());
    onChange(words);
}

void TextInput::OnPressed() {
    if (_isEditing) return;
    _isEditing = true;
    WantText(true);
}

void TextInput::EndEdit() {
    if (!_isEditing) return;
    _isEditing = false;
    WantText(false);
    if (_caret) _caret->Destroy();
    onEndEdit(_words);
}

void TextInput::OnDisable() {
    EndEdit();
    Control::OnDisable();
}

void TextInput::Type(char32_t character) {
    if (character == '\n') {
        EndEdit();
    } else if (character == '\b') {
        size_t end = _words.size();
        while (end > 0 && !IsCharStart(_words[--end])) {
        }
        SetWords(_words.substr(0, end));
    } else if (character >= ' ' && (fields.max <= 0 || CharCount(_words) < fields.max)) {
        if (onLetter) character = onLetter(_words, character);
        if (!character) return;
        std::string words = _words;
        Append(words, character);
        SetWords(words);
    }
}

void TextInput::OnFrame() {
    if (!_isEditing) return;
    for (const Touch& touch : GameInput().touches) {
        const Ref<Node> hit = touch.phase == TouchPhase::Began ? TopmostAt(touch.position) : node;
        if (!hit || !hit->IsBelow(*node)) return EndEdit();
    }
    const std::string typed = GameInput().typed;
    for (size_t at = 0; at < typed.size() && _isEditing;) Type(NextChar(typed, at));
    if (_isEditing) ShowCaret();
}

void TextInput::ShowCaret() {
    if (!_text) return;
    if (!_caret) {
        _caret = Node::Make("Caret", _text->node);
        const Ref<Image> line = _caret->Add<Image>();
        line->fields.color = CurrentTheme.styles[0].color;
        line->fields.hit = false;
    }
    const Box box = _text->node->LocalBox();
    const Ref<Text> hint = _words.empty() && _placeholder ? _placeholder->Get<Text>() : nullptr;
    const Ref<Text> shown = hint ? hint : _text.Get();
    const float width = _words.empty() && !hint ? 0 : std::min(box.width, shown->ContentSize()->width);
    const float free = box.width - width;
    const Align align = _text->fields.align;
    const float start = align == Align::Start ? 0 : align == Align::End ? free : free / 2;
    _caret->SetSize({4, _text->fields.size});
    const float gap = 4, end = hint ? -gap : width + gap;  // the hint follows the caret
    _caret->SetPosition({box.x + start + end, box.Middle().y});
    _caret->SetOn(std::fmod(GameTime().unscaledNow, 1) < 0.6);
}
