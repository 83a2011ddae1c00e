#include "engine/text/text.h"

#include <charconv>

#include "engine/base/log.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text_layout.h"

namespace {

const Registered<Text> TextClass("Text");

constexpr float FineFrom = 110;  // pixels; larger text needs high-resolution glyphs for smooth edges
constexpr float RingDrop = 0.06f;

bool IsDark(const Color& color) {
    return std::max({color.red, color.green, color.blue}) < 0.5f;
}

std::function<std::string(const std::string&, const std::string&)> Translator;
int LanguageChanges = 0;
std::vector<Text*> Live;

int Version() {
    return LanguageChanges + Fonts::Version();
}

// A change of language or fonts may change the size of any text.
const FrameStep FollowLanguage(FramePhase::Canvases, [] {
    static int version = 0;
    if (std::exchange(version, Version()) == Version()) return;
    for (Text* text : Live) text->node->MarkLayout();
});

std::string Translate(const std::string& key, const std::string& file) {
    return Translator ? Translator(key, file) : key;
}

}  // namespace

TextRequest LayoutRequest(const Text& text, Size box) {
    const Text::Fields& fields = text.fields;
    const float size = fields.size < 1 ? fields.size * (box == Size() ? 100 : box.height) : fields.size;
    return {text.Words(), size,         fields.lines,       CurrentTheme.styles[size_t(fields.style)].outline,
            box,          fields.align, fields.lineSpacing, fields.font};
}

void SetTranslator(std::function<std::string(const std::string& key, const std::string& file)> translator) {
    Translator = std::move(translator);
    LanguageChanges++;
}

void Text::SetText(std::string words) {
    if (fields.key.empty() && fields.text == words) return;
    fields.key.clear();
    fields.text = std::move(words);
    if (!node->GetPlacement().hasSize) node->MarkLayout();
}

void Text::SetKey(std::string key, std::vector<std::string> values) {
    if (fields.key == key && fields.values == values) return;
    fields.key = std::move(key);
    fields.values = std::move(values);
    if (!node->GetPlacement().hasSize) node->MarkLayout();
}

std::string FormatText(std::string_view words, const std::vector<std::string>& values) {
    std::string result;
    const char* const end = words.data() + words.size();
    for (const char* at = words.data(); at < end; at++) {
        size_t index = SIZE_MAX;
        const char* const close = *at == '{' ? std::from_chars(at + 1, end, index).ptr : end;
        if (close < end && *close == '}' && index < values.size()) {
            result += values[index];
            at = close;
        } else if (*at == '\\' && at + 1 < end && at[1] == 'n') {
            result += '\n';
            at++;
        } else {
            result += *at;
        }
    }
    return result;
}

std::string Text::Words() const {
    if (fields.key.empty() && fields.values.empty()) return fields.text;
    std::vector<std::string> values = fields.values;
    for (std::string& value : values) {
        if (value.starts_with('^')) value = Translate(value, fields.file);
    }
    return FormatText(fields.key.empty() ? fields.text : Translate(fields.key, fields.file), values);
}

Color Text::GetColor() const {
    return fields.color.value_or(CurrentTheme.styles[size_t(fields.style)].color);
}

void Text::SetAlpha(float alpha) {
    fields.color = GetColor();
    fields.color->alpha = alpha;
}

void Text::OnEnable() {
    Live.push_back(this);
    if (!fields.key.empty() && !fields.key.starts_with('^')) {
        LogWarning("{}: Translation key was not found! Found {}", node->Path(), fields.key);
    }
    if (!node->GetPlacement().hasSize) node->MarkLayout();  // the language may have changed while it was inactive
}
void Text::OnDisable() {
    std::erase(Live, this);
}

void Text::Prepare() {
    Fonts::Prepare(Words());
}

std::optional<Size> Text::ContentSize() {
    return LayOut(LayoutRequest(*this, {}))->extent;
}

void Text::LayOutAgain(Size box) {
    _layout = LayOut(LayoutRequest(*this, box));
    _made = fields;
    _box = box;
    _version = Version();
}

void Text::Draw(DrawList& list, const Matrix& toScreen) {
    const Box box = node->LocalBox();
    const Size size = {box.width, box.height};
    _made.color = fields.color;  // colour doesn't affect the layout
    if (!_layout || _box != size || _version != Version() || !(_made == fields)) LayOutAgain(size);
    if (_layout->glyphs.empty()) return;
    const Theme::Style& look = CurrentTheme.styles[size_t(fields.style)];
    const Color color = GetColor();
    const Matrix matrix = Multiply(toScreen, TransformMatrix(box.Middle()));
    const auto& letters = _layout->Letters(_layout->size * ScaleOf(matrix) > FineFrom);
    if (look.outline > 0) {
        Theme::Outline ring = CurrentTheme.tones[size_t(fields.tone)];
        if (IsDark(color)) ring = {CurrentTheme.darkTextOutline};
        ring.color.alpha = ring.shadow.alpha = color.alpha;
        const float width = look.outline * _layout->size, drop = RingDrop * _layout->size;
        list.AddTextRing(matrix, letters, ring.shadow, {width, drop});
        if (ring.color != ring.shadow) list.AddTextRing(matrix, letters, ring.color, {width, 0});
    }
    list.AddText(matrix, letters, color);
}
