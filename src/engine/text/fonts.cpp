#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ot.h>
#include <hb.h>

#include <algorithm>
#include <mutex>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/base/theme.h"
#include "engine/base/utf8.h"
#include "engine/graphics/glyph_pages.h"
#include "engine/graphics/painter.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "engine/text/distance_field.h"

namespace {

constexpr int FieldSize = 64, FineFieldSize = 128;  // em size on the glyph page, in pixels
constexpr size_t MaxPages = 8;                      // 4 MB each; beyond that the glyph cache is cleared
constexpr size_t BatchSize = 32;                    // glyphs per background task

constexpr uint32_t ZeroWidthSpace = 0x200b;

using LanguageFonts = Theme::LanguageFonts;

class Font {
public:
    explicit Font(const Theme::FontFile& choice)
        : _choice(choice), _file(MapAsset("fonts/" + std::string(choice.file))) {
        if (!_file) {
            LogError("there is no font {}", choice.file);
            return;
        }
        hb_blob_t* blob =
            hb_blob_create(_file->data(), unsigned(_file->size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
        hb_face_t* face = hb_face_create(blob, unsigned(choice.face));
        _shaper = hb_font_create(face);
        _unit = choice.scale / float(hb_face_get_upem(face));
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }
    ~Font() {
        hb_font_destroy(_shaper);
        if (_face) FT_Done_Face(_face);
        if (_library) FT_Done_FreeType(_library);
    }
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    bool Has(uint32_t letter) const {
        // Thicker strokes would close the gap in these, so a font without boldness draws them.
        if (_choice.boldness > 0 && (letter == '!' || letter == '?')) return false;
        hb_codepoint_t glyph = 0;
        return _shaper && hb_font_get_nominal_glyph(_shaper, letter, &glyph);
    }
    hb_font_t* Shaper() const { return _shaper; }
    float Unit() const { return _unit; }

    struct Drawing {  // a rasterised glyph that isn't on a page yet
        GlyphQuad letter;
        GreyBitmap field;
    };
    Drawing Draw(uint32_t index, bool fine);  // from any thread

private:
    bool Open() {
        if (_face) return true;
        if (!_library && FT_Init_FreeType(&_library)) return false;
        return _file && !FT_New_Memory_Face(_library, reinterpret_cast<const FT_Byte*>(_file->data()),
                                            FT_Long(_file->size()), _choice.face, &_face);
    }

    const Theme::FontFile _choice;
    const std::shared_ptr<const std::string_view> _file;
    hb_font_t* _shaper = nullptr;
    float _unit = 0;
    std::mutex _guard;  // guards the FreeType objects
    FT_Library _library = nullptr;
    FT_Face _face = nullptr;
};

// A bitmap with an exact distance transform; FreeType's own distance fields take 20 times as long.
Font::Drawing Font::Draw(uint32_t index, bool fine) {
    const int size = fine ? FineFieldSize : FieldSize, spread = size * 3 / 16;  // enough for the outline of pop texts
    GreyBitmap letter;
    int fromX = 0, fromY = 0;
    {
        const std::lock_guard lock(_guard);
        if (!Open()) return {};
        FT_Set_Pixel_Sizes(_face, 0, unsigned(2 * size));
        if (FT_Load_Glyph(_face, index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
        const FT_GlyphSlot slot = _face->glyph;
        if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || !slot->bitmap.width) return {};
        const FT_Bitmap& bitmap = slot->bitmap;
        // One field pixel covers two bitmap pixels, so the upper left corner must be even.
        const int margin = 2 * (spread + 1), left = slot->bitmap_left, top = -slot->bitmap_top;
        fromX = (left - margin) & ~1;
        fromY = (top - margin) & ~1;
        letter.width = (left - fromX + int(bitmap.width) + margin + 1) & ~1;
        letter.height = (top - fromY + int(bitmap.rows) + margin + 1) & ~1;
        letter.pixels.resize(size_t(letter.width * letter.height));
        for (int y = 0; y < int(bitmap.rows); y++) {
            const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
            std::copy_n(row, bitmap.width, &letter.pixels[size_t((y + top - fromY) * letter.width + left - fromX)]);
        }
    }
    const float unit = _choice.scale / float(size);
    Drawing drawing;
    drawing.field = MakeDistanceField(letter, float(spread));
    const auto width = float(drawing.field.width), height = float(drawing.field.height);
    drawing.letter.box = {float(fromX / 2) * unit, -(float(fromY / 2) + height) * unit, width * unit, height * unit};
    drawing.letter.spread = float(spread) * unit;
    drawing.letter.boldness = _choice.boldness * _choice.scale / 2;
    return drawing;
}

std::shared_ptr<Font> FontAt(size_t name) {
    static std::vector<std::shared_ptr<Font>> fonts;
    static std::string folder;
    if (folder != ProgramFolders().assets) {
        folder = ProgramFolders().assets;
        fonts.assign(CurrentTheme.fonts.size(), nullptr);
    }
    if (!fonts[name]) fonts[name] = std::make_shared<Font>(CurrentTheme.fonts[name]);
    return fonts[name];
}

const LanguageFonts* Language = nullptr;  // the theme's first until one is set
int Changes = 1;
std::unordered_map<uint64_t, GlyphQuad> GlyphCache;

uint64_t KeyOf(size_t font, uint32_t index, bool fine) {
    return uint64_t(font * 2 + fine) << 32 | index;
}

const GlyphQuad& CacheGlyph(uint64_t key, const Font::Drawing& drawing) {
    const auto [entry, isNew] = GlyphCache.try_emplace(key, drawing.letter);
    if (isNew && drawing.field.width) entry->second.field = AllGlyphPages().Add(drawing.field);
    return entry->second;
}

const LanguageFonts& FontsOf(std::string_view code) {
    const auto found = std::ranges::find(CurrentTheme.languages, code, &LanguageFonts::code);
    return found == CurrentTheme.languages.end() ? CurrentTheme.languages[0] : *found;
}

const LanguageFonts& CurrentFonts() {
    return Language ? *Language : CurrentTheme.languages[0];
}

size_t FontFor(uint32_t letter, const LanguageFonts& language) {
    for (size_t name : language.fonts) {
        if (FontAt(name)->Has(letter)) return name;
    }
    return language.fonts[0];  // draws its missing-glyph box
}

const FrameStep StartAgainWhenFull(FramePhase::Canvases, [] {
    if (AllGlyphPages().Count() <= MaxPages) return;
    AllGlyphPages().Clear();
    GlyphCache.clear();
    Changes++;
});

}  // namespace

namespace Fonts {

void SetLanguage(std::string_view code) {
    Language = &FontsOf(code);
    Changes++;
}

bool BreaksAnywhere() {
    return CurrentFonts().breaksAnywhere;
}
float BaseDrop() {
    return 0.35f * CurrentTheme.fonts[CurrentFonts().fonts[0]].scale;  // centres capitals in their line
}
int Version() {
    return Changes;
}

float Shape(std::string_view text, std::vector<Glyph>& glyphs, std::string_view language) {
    const LanguageFonts& fonts = language.empty() ? CurrentFonts() : FontsOf(language);
    static hb_buffer_t* const buffer = hb_buffer_create();
    float width = 0;
    for (size_t start = 0, end = 0; start < text.size(); start = end) {
        const size_t name = FontFor(NextChar(text, end), fonts);
        for (size_t next = end; end < text.size(); end = next) {
            const uint32_t letter = NextChar(text, next);
            if (letter != ' ' && letter != ZeroWidthSpace && FontFor(letter, fonts) != name) break;
        }
        const std::shared_ptr<Font> font = FontAt(name);
        if (!font->Shaper()) continue;
        hb_buffer_reset(buffer);
        hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(start), int(end - start));
        hb_buffer_guess_segment_properties(buffer);
        // An Arabic letter would turn the digits beside it round.
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_shape(font->Shaper(), buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; i++) {
            const Point pen = {width + float(positions[i].x_offset) * font->Unit(),
                               float(positions[i].y_offset) * font->Unit()};
            glyphs.push_back({infos[i].codepoint, uint16_t(name), infos[i].cluster, pen});
            width += float(positions[i].x_advance) * font->Unit();
        }
    }
    return width;
}

bool CanDraw(std::string_view text) {
    std::vector<Glyph> glyphs;
    Shape(text, glyphs);
    return std::ranges::none_of(glyphs, [](const Glyph& glyph) { return glyph.index == 0; });
}

const GlyphQuad* Find(const Glyph& glyph, bool fine) {
    const uint64_t key = KeyOf(glyph.font, glyph.index, fine);
    const auto known = GlyphCache.find(key);
    if (known != GlyphCache.end()) return &known->second;
    if (!AllGlyphPages().HasTimeForGlyph()) return nullptr;
    return &CacheGlyph(key, FontAt(glyph.font)->Draw(glyph.index, fine));
}

void Prepare(std::string_view text) {
    if (!Painter::IsDrawing()) return;
    std::vector<Glyph> glyphs;
    Shape(text, glyphs);
    std::sort(glyphs.begin(), glyphs.end(), [](const Glyph& a, const Glyph& b) {
        return KeyOf(a.font, a.index, false) < KeyOf(b.font, b.index, false);
    });
    struct Job {
        uint64_t key;
        std::shared_ptr<Font> font;
        uint32_t index;
        Font::Drawing drawing;
    };
    std::vector<Job> jobs;
    const auto send = [&jobs] {
        const auto batch = std::make_shared<std::vector<Job>>(std::exchange(jobs, {}));
        RunInBackground(
            [batch] {
                for (Job& job : *batch) job.drawing = job.font->Draw(job.index, false);
            },
            [batch] {
                for (const Job& job : *batch) CacheGlyph(job.key, job.drawing);
            },
            Priority::WhenIdle);
    };
    for (const Glyph& glyph : glyphs) {
        const uint64_t key = KeyOf(glyph.font, glyph.index, false);
        if (GlyphCache.contains(key) || (!jobs.empty() && jobs.back().key == key)) continue;
        jobs.push_back({key, FontAt(glyph.font), glyph.index, {}});
        if (jobs.size() == BatchSize) send();
    }
    if (!jobs.empty()) send();
}

}  // namespace Fonts
