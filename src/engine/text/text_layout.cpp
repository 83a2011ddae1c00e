#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/base/utf8.h"

namespace {

constexpr float LineHeight = 1.15f;  // times the font size
constexpr float Tolerance = 0.01f;   // a box made for exactly this text must hold it
constexpr int PercentStep = 2, SmallestPercent = 70, LastPercent = 30;
constexpr float TearCost = 0.1f;  // in squares of the box's width
constexpr size_t MaxCached = 1000;
constexpr std::string_view BreakMark = "\u200b";  // zero-width space: a line may break here

// Latin words and numbers stay whole in languages that break anywhere.
bool IsWordChar(std::string_view letter) {
    if (letter.size() == 1)
        return std::isalnum(uint8_t(letter[0])) ||
               std::string_view("_.,{}+%'-").find(letter[0]) != std::string_view::npos;
    return letter == "×" || letter == "’";
}
bool MayStartLine(std::string_view letter) {
    constexpr std::string_view never = "。、，．！？!?,.:;」』）)】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ…’”%";
    return never.find(letter) == std::string_view::npos;
}

// An unbreakable unit: a word or a single character, with its trailing space.
struct Piece {
    size_t firstGlyph, endGlyph;  // without the space
    float from, to, next;         // pen position at its start, at its end, and after its space
    bool endsLine;                // hard line break
};

class Fitter {
public:
    explicit Fitter(const TextRequest& text) : _text(text) {
        _glyphs.reserve(text.words.size());
        const std::string_view words = text.words;
        for (size_t start = 0; start <= words.size();) {
            const size_t end = std::min(words.find('\n', start), words.size());
            AddParagraph(words.substr(start, end - start));
            start = end + 1;
        }
    }

    TextLayout Run() {
        if (_text.box == Size()) {
            Wrap(INFINITY);
            return Place(_text.size, {}, true);
        }
        for (int percent = 100;; percent -= PercentStep) {
            const float size = _text.size * float(percent) / 100, maxWidth = _text.box.width / size - 2 * _text.edge;
            Wrap(maxWidth + Tolerance);
            const auto lines = int(_lines.size());
            const bool high = lines > 1 && (Height(lines) + 2 * _text.edge) * size > _text.box.height + 1;
            const bool fits = lines <= _text.lines && Widest() <= maxWidth + Tolerance && !high;
            if (!fits && percent > LastPercent) continue;
            if (lines > 1 && _paragraphs == 1) EvenOut(maxWidth);
            return Place(size, _text.box, fits && percent >= SmallestPercent);
        }
    }

private:
    struct Line {
        size_t first, last;  // pieces
    };

    void AddParagraph(std::string_view words) {
        const size_t firstGlyph = _glyphs.size(), firstPiece = _pieces.size();
        const float width = Fonts::Shape(words, _glyphs, _text.font);
        const bool anywhere = Fonts::BreaksAnywhere();
        size_t glyph = firstGlyph;
        const auto pass = [&](size_t byte) {  // skips the glyphs before `byte`; returns the next pen position
            while (glyph < _glyphs.size() && _glyphs[glyph].start < byte) glyph++;
            return glyph < _glyphs.size() ? _glyphs[glyph].pen.x : width;
        };
        for (size_t start = 0, end = 0; start < words.size(); start = end) {
            const std::string_view letter = CharAt(words, start);
            end = start + letter.size();
            const bool isBlank = letter == " " || letter == BreakMark,
                       whole = !isBlank && (!anywhere || IsWordChar(letter));
            while (whole && end < words.size() && words[end] != ' ' && CharAt(words, end) != BreakMark &&
                   (!anywhere || IsWordChar(CharAt(words, end)))) {
                end += CharAt(words, end).size();
            }
            const size_t blank = isBlank ? start : end;
            while ((whole || isBlank) && end < words.size() && words[end] == ' ') end++;
            Piece piece = {glyph, 0, glyph < _glyphs.size() ? _glyphs[glyph].pen.x : width, 0, 0, false};
            piece.to = pass(blank);
            piece.endGlyph = glyph;
            piece.next = pass(end);
            if (anywhere && _pieces.size() > firstPiece && !MayStartLine(letter)) {
                Piece& before = _pieces.back();
                before.endGlyph = piece.endGlyph;
                before.to = piece.to;
                before.next = piece.next;
            } else {
                _pieces.push_back(piece);
            }
        }
        if (_pieces.size() == firstPiece) _pieces.push_back({glyph, glyph, 0, 0, 0, false});
        _pieces.back().endsLine = true;
        _paragraphs++;
    }

    void Wrap(float width) {
        _lines.clear();
        bool begins = true;
        for (size_t i = 0; i < _pieces.size(); i++) {
            if (begins || _pieces[i].to - _pieces[_lines.back().first].from > width) {
                _lines.push_back({i, i});
            } else {
                _lines.back().last = i;
            }
            begins = _pieces[i].endsLine;
        }
    }
    float Height(int lines) const { return (1 + float(lines - 1) * _text.lineSpacing) * LineHeight; }
    float WidthOf(const Line& line) const { return _pieces[line.last].to - _pieces[line.first].from; }
    float Widest() const {
        float widest = 0;
        for (const Line& line : _lines) widest = std::max(widest, WidthOf(line));
        return widest;
    }
    // Lines of about the same length look better than a full one and a single word.
    void EvenOut(float maxWidth) {
        std::vector<Line> best = _lines;
        for (float width = maxWidth; width > maxWidth / 2; width -= 0.1f) {
            Wrap(width);
            if (_lines.size() > best.size() || Widest() > width) break;
            best = _lines;
        }
        _lines = std::move(best);
        BreakAtPauses(maxWidth);
    }

    // How badly a line ends here: 0 after a sentence, 1 after a phrase, 2 within one
    int TearAfter(size_t piece) const {
        const Piece& p = _pieces[piece];
        if (p.endGlyph == p.firstGlyph) return piece > 0 ? TearAfter(piece - 1) : 2;  // a break mark
        const std::string_view last = CharAt(_text.words, _glyphs[p.endGlyph - 1].start);
        const auto isOneOf = [last](std::string_view marks) { return marks.find(last) != std::string_view::npos; };
        return isOneOf(".!?…。！？") ? 0 : isOneOf(",;:，、；：") ? 1 : 2;
    }
    int Tears(const std::vector<Line>& lines) const {
        int tears = 0;
        for (size_t i = 0; i + 1 < lines.size(); i++) tears += TearAfter(lines[i].last);
        return tears;
    }
    // Lines that end with a sentence or a phrase read better, even if their lengths differ more.
    void BreakAtPauses(float maxWidth) {
        struct Way {
            float cost = INFINITY;
            size_t first = 0;  // of the last line
        };
        const size_t count = _pieces.size();
        std::vector<std::vector<Way>> best(_lines.size() + 1, std::vector<Way>(count + 1));  // by lines and pieces
        best[0][0].cost = 0;
        for (size_t line = 1; line < best.size(); line++) {
            for (size_t end = line; end <= count; end++) {
                const float tear = end < count ? TearCost * float(TearAfter(end - 1)) : 0;
                for (size_t first = end; first-- > 0;) {
                    const float width = WidthOf({first, end - 1}) / maxWidth;
                    if (width > 1) break;
                    const float cost = best[line - 1][first].cost + width * width + tear;
                    if (cost < best[line][end].cost) best[line][end] = {cost, first};
                }
            }
        }
        if (best.back()[count].cost == INFINITY) return;
        std::vector<Line> lines = _lines;
        for (size_t line = lines.size(), end = count; line > 0; end = best[line--][end].first)
            lines[line - 1] = {best[line][end].first, end - 1};
        if (Tears(lines) < Tears(_lines)) _lines = std::move(lines);
    }

    TextLayout Place(float size, Size box, bool fits) const {
        TextLayout layout;
        layout.size = size;
        layout.extent = {std::ceil((Widest() + 2 * _text.edge) * size), std::ceil(Height(int(_lines.size())) * size)};
        layout.fits = fits;
        if (box == Size()) box = layout.extent;
        for (size_t i = 0; i < _lines.size(); i++) {
            const Line& line = _lines[i];
            const float free = box.width / 2 - (WidthOf(line) / 2 + _text.edge) * size;
            const float shift = _text.align == Align::Start ? -free : _text.align == Align::End ? free : 0;
            const float fromMiddle = float(_lines.size() - 1) / 2 - float(i);
            const Point start = {shift - (WidthOf(line) / 2 + _pieces[line.first].from) * size,
                                 (fromMiddle * LineHeight * _text.lineSpacing - Fonts::BaseDrop()) * size};
            for (size_t glyph = _pieces[line.first].firstGlyph; glyph < _pieces[line.last].endGlyph; glyph++) {
                layout.glyphs.push_back(_glyphs[glyph]);
                layout.glyphs.back().pen = start + _glyphs[glyph].pen * size;
            }
        }
        return layout;
    }

    const TextRequest& _text;
    std::vector<Glyph> _glyphs;
    std::vector<Piece> _pieces;
    std::vector<Line> _lines;
    int _paragraphs = 0;
};

struct Hash {
    size_t operator()(const TextRequest& text) const {
        const std::hash<float> number;
        const size_t box = number(text.box.width) * 31 + number(text.box.height);
        return std::hash<std::string>()(text.words) ^ ((box * 31 + number(text.size)) * 31 + size_t(text.align));
    }
};

}  // namespace

const std::vector<GlyphQuad>& TextLayout::Letters(bool fine) const {
    if (_made == Fonts::Version() && _fine == fine) return _letters;
    if (_made != Fonts::Version()) _letters.clear();
    // Until all glyphs are rasterised, draw nothing or the glyphs of the other resolution.
    if (!std::ranges::all_of(glyphs, [fine](const Glyph& glyph) { return Fonts::Find(glyph, fine); })) return _letters;
    _made = Fonts::Version();
    _fine = fine;
    _letters.clear();
    for (const Glyph& glyph : glyphs) {
        GlyphQuad letter = *Fonts::Find(glyph, fine);
        if (letter.field.texture < 0) continue;
        letter.box = {glyph.pen.x + letter.box.x * size, glyph.pen.y + letter.box.y * size, letter.box.width * size,
                      letter.box.height * size};
        letter.spread *= size;
        letter.boldness *= size;
        _letters.push_back(letter);
    }
    return _letters;
}

std::shared_ptr<const TextLayout> LayOut(const TextRequest& text) {
    static std::unordered_map<TextRequest, std::shared_ptr<const TextLayout>, Hash> cache;
    static int version = 0;
    if (version != Fonts::Version()) {
        version = Fonts::Version();
        cache.clear();
    } else if (cache.size() > MaxCached) {
        std::erase_if(cache, [](const auto& entry) { return entry.second.use_count() == 1; });
    }
    auto& layout = cache[text];
    if (layout) return layout;
    layout = std::make_shared<TextLayout>(Fitter(text).Run());
    if (!layout->fits) LogWarning("\"{}\" is too long for {} x {}", text.words, text.box.width, text.box.height);
    return layout;
}
