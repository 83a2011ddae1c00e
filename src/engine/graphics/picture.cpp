#include "engine/graphics/picture.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <sstream>

#include "engine/base/log.h"
#include "engine/data/value.h"
#include "engine/graphics/picture_parts.h"
#include "engine/graphics/texture_atlas.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"

namespace {

constexpr size_t BytesPerFrame = size_t(4) << 20;    // uploaded
constexpr size_t MostBytes = size_t(120) << 20;      // of textures; beyond that the least recently used are freed
constexpr size_t MostBytesHeld = size_t(127) << 20;  // beyond that softly held ones too
// But not what was drawn within so many frames: it may only be blinking, as bulbs and eyes do.
constexpr int FramesToKeep = 60, FramesToKeepSmall = 600;
constexpr int SmallSide = 512;   // smaller pictures are often drawn scaled down, so they get mipmaps
constexpr int SharedSide = 256;  // smaller pictures share textures, in the order in which they come
constexpr int UnloadDelay = 90;  // frames; a picture that blinks, or comes back at once, is not decoded again
constexpr float PageSide = 2048;

int Frame = 0;           // counts drawings
float Detail = 1;        // with which files are read
float ScreenDetail = 1;  // large pictures need no more pixels than the screen has

}  // namespace

// What is uploaded as one: a picture's file, a baked page of small ones, or pixels made by code.
struct PictureSource : Object {
    enum State { Idle, Loading, Sending, Ready, Failed } state = Idle;
    std::string file;
    PictureForm form;
    PictureFile pixels;             // on their way to the renderer; those made by code stay
    int sentRows = 0;               // of the first level
    int texture = -1;               // of its own
    TextureAtlas* atlas = nullptr;  // or else where it goes
    std::optional<AtlasSlot> place;
    PictureSource* plain = nullptr;  // if PlaceOn made it: the same file outside the atlas
    Region whole, coarse;            // in its own texture; the one of a smaller window, until the sharper one is there
    std::vector<OpaqueRegions> opaque;
    bool isBakedPage = false;
    bool isWaitedFor = false;    // it is uploaded whole, in one frame
    bool followsScreen = false;  // its place in the atlas was cut to the window's size
    size_t bytes = 0;
    int lastUse = 0, lastDrawn = -FramesToKeepSmall;  // preparing uses it too
    int holds = 0, firmHolds = 0;
    float mostDetail = 1;
    std::optional<int> dropAt;    // the frame in which it is freed, unless it is used before
    std::vector<Action> waiting;  // for its pixels

    bool IsMade() const { return file.empty(); }
    bool IsPlain() const { return !IsMade() && !plain; }
    bool IsHeldBack() const { return plain && atlas->IsHeldBack(place->page); }
    Region Shown() const {
        return place ? atlas->RegionOf(*place) : Region{texture, whole.left, whole.top, whole.right, whole.bottom};
    }
    void Touch() {
        lastUse = Frame;
        dropAt.reset();
    }
};

struct PictureEntry {
    std::string key;
    Slices slices;
    Region region;  // its place in the texture
    PictureSource* source = nullptr;
    int copies = 0;  // counted only for those that Make and PlaceOn made
};

namespace {

class Store {
public:
    static Store& Get() {
        static Store& store = *new Store;  // clips and templates hold pictures until the program has ended
        return store;
    }

    PictureEntry* Find(std::string_view key) {
        if (_folder != ProgramFolders().assets) ReadList();
        if (key.ends_with(".bytes")) key.remove_suffix(6);
        const auto found = _entries.find(key);
        return found == _entries.end() || !found->second.source ? nullptr : &found->second;
    }
    PictureEntry* FindOrReport(std::string_view key) {
        if (PictureEntry* known = Find(key)) return known;
        LogError("there is no picture \"{}\"", key);
        static PictureSource* const bright = AddMade({1, 1, {255, 0, 255, 255}});
        PictureEntry& entry = _entries[std::string(key)];
        entry = {std::string(key), {{60, 60}}, {}, bright, 0};
        return &entry;
    }

    std::vector<Picture> InFolder(std::string_view folder) {
        if (_folder != ProgramFolders().assets) ReadList();
        const std::string start = std::string(folder) + "/";
        std::vector<Picture> pictures;
        for (auto at = _entries.lower_bound(start); at != _entries.end() && at->first.starts_with(start); ++at) {
            pictures.emplace_back(at->first);
        }
        return pictures;
    }

    PictureSource* AddMade(Pixels pixels) {
        auto* source = new PictureSource;
        if (pixels.bytes.size() == 4 && pixels.bytes[3] == 255) source->opaque = {{Region()}};  // a plain colour
        source->pixels.levels.push_back(std::move(pixels));
        source->state = PictureSource::Sending;
        _present.push_back(source);
        return source;
    }
    void Delete(PictureSource* source) {
        if (source->texture >= 0) _dropped.push_back(source->texture);
        _bytes -= source->bytes;
        std::erase(_present, source);
        for (const Action& call : source->waiting) PostToMain([call] { call(); });
        delete source;
    }

    void Want(PictureSource& source) {
        source.Touch();
        if (!BeginLoad(source)) return;
        const auto pixels = std::make_shared<PictureFile>();
        const auto read = [pixels, file = source.file, form = FormOf(source)] { *pixels = ReadPicture(file, form); };
        const auto done = [pixels, &source] {
            if (source.state == PictureSource::Loading) EndLoad(source, std::move(*pixels));  // else Decode was first
            for (const Action& call : std::exchange(source.waiting, {})) call();
        };
        RunInBackground(read, {&source, done});
    }
    void Decode(PictureSource& source) {
        source.Touch();
        BeginLoad(source);
        source.isWaitedFor = source.state != PictureSource::Ready;
        if (source.state == PictureSource::Loading) EndLoad(source, ReadPicture(source.file, FormOf(source)));
    }

    bool Update(Renderer& renderer, size_t budget) {  // answers whether there is more to see now
        const size_t mostNew = budget;
        Frame++;
        if (_starts != renderer.Starts()) Restart(renderer);
        FollowScreen();
        DropUnloaded();
        MakeRoom();
        ReloadHeld();
        for (int texture : std::exchange(_dropped, {})) renderer.RemoveTexture(texture);
        TextureAtlas::RemoveUnusedTextures(renderer);
        bool more = false;
        _newBytes = 0;
        for (PictureSource* source : _present) {
            if (source->state != PictureSource::Sending || !budget || source->IsHeldBack()) continue;
            if (source->atlas && !source->place) {
                source->place = source->atlas->InsertArea(source->pixels.width, source->pixels.height);
            }
            if (source->texture < 0) {  // making a texture costs by its whole size, however few rows follow now
                const size_t page = source->place ? source->atlas->BytesToMake(source->place->page) : 0;
                const size_t size = std::max(page, source->pixels.levels[0].bytes.size());
                if (_newBytes && _newBytes + size > mostNew) continue;
                _newBytes += size;
            }
            if (source->atlas) {
                SendToPage(*source, renderer, budget);
            } else {
                Send(*source, renderer, budget);
            }
            more |= source->state == PictureSource::Ready;
        }
        if (more) MakeRoom();  // atlas pages may have grown
        return more;
    }

    bool IsLoading() const {
        return std::ranges::any_of(_present, [](const PictureSource* source) {
            return source->state == PictureSource::Loading ||
                   (source->state == PictureSource::Sending && !source->IsMade() && !source->IsHeldBack());
        });
    }
    void UnloadLarge() {
        for (PictureSource* source : _present) {
            if (!source->form.mipmaps) source->dropAt = Frame + 2;   // a whole drawing lies between
            source->lastDrawn = Frame + 2 - FramesToSpare(*source);  // the old scene's don't blink any more
        }
    }

    PictureParts FindParts(const Region& shown) const {
        const float u = (shown.left + shown.right) / 2, v = (shown.top + shown.bottom) / 2;
        for (const PictureSource* source : _present) {
            if (source->state != PictureSource::Ready) continue;
            const Region all = source->Shown();
            if (all.texture != shown.texture) continue;
            for (size_t i = 0; i < source->opaque.size(); i++) {
                const Region area = PartOf(all, source->form.areas[i]);
                if (u < area.left || u > area.right || v < area.top || v > area.bottom) continue;
                PictureParts parts = {source->opaque[i]};
                for (std::optional<Region>& opaque : parts.opaque) {
                    if (opaque) opaque = PartOf(all, *opaque);
                }
                if (source->form.trims) parts.visible = Region{all.texture};
                return parts;
            }
        }
        return {};
    }

    bool HasYielded(const PictureSource& source) const {
        return std::ranges::any_of(_yielded, [&](const auto& one) { return one.first == &source; });
    }
    void ForgetRenderer() { _starts = 0; }
    size_t NewBytes() const { return _newBytes; }
    size_t Bytes() const { return _bytes + TextureAtlas::TextureBytes(); }

private:
    bool BeginLoad(PictureSource& source) {
        if (source.state != PictureSource::Idle || !_starts) return false;
        source.state = PictureSource::Loading;
        _present.push_back(&source);
        return true;
    }
    PictureForm FormOf(const PictureSource& source) const {
        PictureForm form = source.form;
        if (!source.plain) form.detail = std::min({Detail, source.mostDetail, form.trims ? ScreenDetail : 1});
        if (source.atlas != &_pages) form.mipmaps &= _mipmaps;
        return form;
    }
    static void EndLoad(PictureSource& source, PictureFile pixels) {
        const bool isRead = !pixels.levels.empty();
        source.whole = pixels.whole;
        source.opaque = pixels.opaque;
        source.pixels = std::move(pixels);
        source.state = isRead ? PictureSource::Sending : PictureSource::Failed;
        if (!isRead) LogError("the picture {} can't be read", source.file);
    }

    void ReadList() {
        _folder = ProgramFolders().assets;
        const std::string file = _folder + "/pictures.txt";
        const std::optional<std::string> text = ReadFile(file);
        if (!text) LogError("there is no list of pictures {}", file);
        std::istringstream lines(text.value_or(""));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string key, page;
            float width = 0, height = 0, x = 0, y = 0;
            if (!(words >> key >> width >> height >> page >> x >> y)) {
                LogError("{}: what is \"{}\"?", file, line);
                continue;
            }
            Slices slices = {{width, height}};
            words >> slices.left >> slices.bottom >> slices.right >> slices.top;
            Size placed = {width, height};  // "board:128:128": it may lie on its page at another size
            if (const size_t colon = page.find(':'); colon != page.npos) {
                std::sscanf(&page[colon], ":%f:%f", &placed.width, &placed.height);
                page.resize(colon);
            }
            const bool alone = page == "-";
            const std::string picture = _folder + (alone ? "/pictures/" + key : "/pages/" + page) + ".webp";
            PictureSource& source = _sources[picture];
            source.file = picture;
            if (!alone && !std::exchange(source.isBakedPage, true)) source.form.areas.clear();
            const float side = std::max(width, height);
            source.atlas = alone && side <= SharedSide ? &_pages : nullptr;
            source.form.mipmaps = !alone || side <= SmallSide;
            source.form.edge = source.atlas ? TextureAtlas::Edge : 0;
            source.form.trims = !source.form.mipmaps;
            const Region onPage = {-1, x / PageSide, y / PageSide, (x + placed.width) / PageSide,
                                   (y + placed.height) / PageSide};
            if (!alone && slices != Slices{slices.picture})
                source.form.areas.push_back(onPage);  // only stretched ones get large
            _entries[key] = {key, slices, alone ? Region{} : onPage, &source, 0};
        }
    }

    // When the window has grown, large pictures are read again.
    void FollowScreen() {
        constexpr float Steps = 8;  // so that dragging the window's edge doesn't reload in every frame
        const float scale = World::ScreenPixels().height / World::ScreenSize().height;
        const float before =
            std::exchange(ScreenDetail, std::clamp(std::ceil(scale * Steps - 0.01f) / Steps, 0.25f, 1.f));
        if (ScreenDetail <= before || before >= Detail) return;
        for (PictureSource* source : std::vector(_present)) {
            if (!source->form.trims || source->state != PictureSource::Ready) continue;
            source->coarse = source->Shown();
            _bytes -= source->bytes;
            ForgetTexture(*source);
            source->state = PictureSource::Idle;
            std::erase(_present, source);
            Want(*source);
        }
    }
    void DropCoarse(PictureSource& source) {
        if (source.coarse.texture >= 0) _dropped.push_back(std::exchange(source.coarse.texture, -1));
    }

    void Restart(Renderer& renderer) {  // the first time, or after the device lost all textures
        _starts = renderer.Starts();
        _mipmaps = renderer.SupportsNpotMipmaps();
        _bytes = 0;
        _dropped.clear();
        TextureAtlas::ForgetTextures();
        _pages.Reset(true);
        for (PictureSource* source : _present) {
            ForgetTexture(*source);
            source->coarse = {};
            if (source->state != PictureSource::Ready) continue;
            source->state = source->IsMade() ? PictureSource::Sending : PictureSource::Idle;
        }
        ForgetIdle();
    }

    void Send(PictureSource& source, Renderer& renderer, size_t& budget) {
        const std::vector<Pixels>& levels = source.pixels.levels;
        const Pixels& first = levels[0];
        if (std::max(first.width, first.height) > renderer.LargestTexture()) {
            LogError("a picture of {} x {} is too large for this device: {}", first.width, first.height, source.file);
            source.state = PictureSource::Failed;
            return;
        }
        if (source.texture < 0) {
            source.texture =
                renderer.AddTexture(Renderer::Format::Color, first.width, first.height, int(levels.size()));
        }
        const size_t row = size_t(first.width) * 4;
        const size_t mostRows = std::exchange(source.isWaitedFor, false) ? SIZE_MAX : budget / row + 1;
        const int rows = int(std::min(size_t(first.height - source.sentRows), mostRows));
        renderer.SetPixels(source.texture, 0, 0, source.sentRows, first.width, rows,
                           &first.bytes[size_t(source.sentRows) * row]);
        source.sentRows += rows;
        budget -= std::min(budget, size_t(rows) * row);
        if (source.sentRows < first.height) return;
        source.bytes = 0;
        for (size_t level = 0; level < levels.size(); level++) {
            const Pixels& pixels = levels[level];
            source.bytes += pixels.bytes.size();
            if (level)
                renderer.SetPixels(source.texture, int(level), 0, 0, pixels.width, pixels.height, pixels.bytes.data());
        }
        _bytes += source.bytes;
        source.state = PictureSource::Ready;
        DropCoarse(source);
        if (!source.IsMade()) source.pixels = {};
    }

    void SendToPage(PictureSource& source, Renderer& renderer, size_t& budget) {
        const PictureFile pixels = std::exchange(source.pixels, {});
        budget -= std::min(budget, pixels.levels[0].bytes.size());
        if (!source.place || source.place->width != pixels.width || source.place->height != pixels.height) {
            LogError("the picture {} has another size than the list of pictures says", source.file);
            source.state = PictureSource::Failed;
            return;
        }
        source.atlas->AddTexture(*source.place, pixels, renderer);
        source.state = PictureSource::Ready;
        source.lastUse = Frame;
        if (source.plain) source.plain->dropAt = Frame + UnloadDelay;
    }

    static void ForgetTexture(PictureSource& source) {
        if (!source.plain) source.place.reset();
        source.texture = -1;
        source.bytes = 0;
        source.sentRows = 0;
    }
    void ForgetIdle() {
        std::erase_if(_present, [](PictureSource* source) { return source->state == PictureSource::Idle; });
    }
    void Drop(PictureSource& source) {
        if (source.IsMade() || source.firmHolds) return;
        if (source.state != PictureSource::Ready && source.state != PictureSource::Sending) return;
        DropCoarse(source);
        if (source.plain) {
            source.atlas->UnloadTexture(*source.place);
        } else if (source.place) {
            source.atlas->RemoveTexture(*source.place);
        }
        if (source.texture >= 0) _dropped.push_back(source.texture);
        _bytes -= source.bytes;
        ForgetTexture(source);
        source.pixels = {};
        source.state = PictureSource::Idle;
    }
    void DropUnloaded() {
        for (PictureSource* source : _present) {
            if (source->dropAt && Frame >= *source->dropAt && !source->holds) Drop(*source);
        }
        ForgetIdle();
    }

    static size_t AtDetail(size_t bytes) { return size_t(double(bytes) * Detail * Detail); }
    size_t BytesAfterUploads() const {
        size_t bytes = Bytes();
        for (const PictureSource* source : _present) {
            if (source->state != PictureSource::Sending || source->atlas) continue;
            for (const Pixels& level : source->pixels.levels) bytes += level.bytes.size();
        }
        return bytes;
    }
    static int FramesToSpare(const PictureSource& source) {
        return source.form.trims ? FramesToKeep : FramesToKeepSmall;
    }
    static bool IsSpare(const PictureSource& source) {
        return Frame - source.lastDrawn >= FramesToSpare(source) && !source.atlas && !source.isBakedPage &&
               !source.firmHolds;
    }
    void MakeRoom() {
        if (BytesAfterUploads() <= AtDetail(MostBytes)) return;
        // Small pictures go last: they are many, and free little.
        std::ranges::sort(_present, {}, [](const PictureSource* s) { return std::pair(!s->form.trims, s->lastUse); });
        for (PictureSource* source : _present) {
            if (IsSpare(*source) && !source->holds && BytesAfterUploads() > AtDetail(MostBytes)) Drop(*source);
        }
        if (BytesAfterUploads() > AtDetail(MostBytesHeld)) YieldHeld();
        ForgetIdle();
    }
    void YieldHeld() {
        std::ranges::sort(_present, {}, &PictureSource::bytes);  // the smaller, the sooner it is back
        for (PictureSource* source : _present) {
            if (!source->bytes || !IsSpare(*source) || BytesAfterUploads() <= AtDetail(MostBytesHeld)) continue;
            _yielded.emplace_back(source, source->bytes);
            Drop(*source);
        }
    }
    void ReloadHeld() {
        std::erase_if(_yielded,
                      [](const auto& one) { return !one.first->holds || one.first->state != PictureSource::Idle; });
        if (_yielded.empty() || IsLoading()) return;
        size_t needed = Bytes() + BytesPerFrame / 2;  // a margin, so that they don't come and go
        for (const PictureSource* source : _present) needed -= IsSpare(*source) && !source->holds ? source->bytes : 0;
        const auto& [source, bytes] = _yielded.back();
        if (needed + bytes <= AtDetail(MostBytesHeld)) Want(*source);
    }

    std::string _folder;
    std::map<std::string, PictureEntry, std::less<>> _entries;  // stay for ever: pictures point to them
    std::map<std::string, PictureSource> _sources;
    std::vector<PictureSource*> _present;                     // all but the idle ones
    std::vector<std::pair<PictureSource*, size_t>> _yielded;  // softly held, but unloaded for room; with their bytes
    std::vector<int> _dropped;                                // textures
    TextureAtlas _pages{{.name = "Shared", .powersOfTwo = true}};
    int _starts = 0;
    size_t _bytes = 0, _newBytes = 0;
    bool _mipmaps = true;
};

}  // namespace

Picture::Picture(std::string_view key) : _entry(key.empty() ? nullptr : Store::Get().FindOrReport(key)) {}

Picture::Picture(PictureEntry* entry) : _entry(entry) {
    entry->copies = 1;
}

Picture::Picture(const Picture& other) : _entry(other._entry) {
    if (_entry && _entry->copies) _entry->copies++;
}

Picture::~Picture() {
    if (!_entry || !_entry->copies || --_entry->copies > 0) return;
    if (!_entry->source->IsPlain()) Store::Get().Delete(_entry->source);
    delete _entry;
}

bool Picture::Exists(std::string_view key) {
    const PictureEntry* entry = Store::Get().Find(key);
    return entry && !entry->source->IsMade();  // not the placeholder of a missing one
}

Picture Picture::Make(Pixels pixels) {
    const Slices slices = {{float(pixels.width), float(pixels.height)}};
    return Picture(new PictureEntry{"", slices, {}, Store::Get().AddMade(std::move(pixels))});
}

Picture Picture::PlaceOn(TextureAtlas& atlas, float scale) const {
    if (!_entry || !_entry->source->IsPlain() || _entry->source->isBakedPage) return *this;
    scale = std::min(scale, Detail);
    const bool followsScreen = !atlas.GetOptions().mipmaps && _entry->source->form.trims && ScreenDetail < scale;
    const PictureForm form = {atlas.GetOptions().mipmaps, TextureAtlas::Edge, false,
                              followsScreen ? ScreenDetail : scale};
    const Size size = GetSize();
    const auto place =
        atlas.InsertArea(ScaledSide(int(size.width), form.detail), ScaledSide(int(size.height), form.detail));
    if (!place) return {};
    auto* source = new PictureSource;
    source->file = _entry->source->file;
    source->form = form;
    source->atlas = &atlas;
    source->place = place;
    source->plain = _entry->source;
    source->followsScreen = followsScreen;
    return Picture(new PictureEntry{_entry->key, _entry->slices, {}, source});
}

const AtlasSlot* Picture::Slot() const {
    return _entry && _entry->source->plain ? &*_entry->source->place : nullptr;
}

void Picture::LeaveAtlas() const {
    if (Slot()) Store::Get().Delete(std::exchange(_entry->source, _entry->source->plain));
}

const std::string& Picture::Key() const {
    static const std::string none;
    return _entry ? _entry->key : none;
}

const Slices& Picture::GetSlices() const {
    static const Slices none;
    return _entry ? _entry->slices : none;
}

Region Picture::Use() const {
    if (!_entry) return {};
    PictureSource* source = _entry->source;
    Region region = _entry->region;
    if (source->followsScreen && source->form.detail < std::min(Detail, ScreenDetail)) {  // the window has grown
        Store::Get().Want(*source->plain);
        if (source->plain->state == PictureSource::Ready) source = source->plain;
    }
    if (source->state != PictureSource::Ready) {
        if (Store::Get().HasYielded(*source)) Store::Get().Decode(*source);  // its holder counts on it
        Store::Get().Want(*source);
        source->lastDrawn = Frame;
        if (source->coarse.texture >= 0) return source->coarse;
        source = source->plain;  // fills in while the atlas has no pixels yet
        if (!source || source->state != PictureSource::Ready) return region;
    }
    source->Touch();
    source->lastDrawn = Frame;
    if (!source->isBakedPage) return source->Shown();
    region.texture = source->texture;
    return region;
}

void Picture::Prepare(Action whenLoaded) const {
    if (_entry) Store::Get().Want(*_entry->source);
    if (!whenLoaded) return;
    if (_entry && _entry->source->state == PictureSource::Loading) {
        _entry->source->waiting.push_back(std::move(whenLoaded));
    } else {
        PostToMain([call = std::move(whenLoaded)] { call(); });
    }
}

void Picture::Decode() const {
    if (_entry) Store::Get().Decode(*_entry->source);
}

void Picture::LimitDetail(float detail) const {
    if (_entry && !_entry->source->isBakedPage) _entry->source->mostDetail = detail;
}

bool Picture::IsLoaded() const {
    return _entry && _entry->source->state == PictureSource::Ready;
}

void Picture::Unload() const {
    if (!_entry || _entry->source->isBakedPage) return;
    const bool fillsScreen = _entry->source->bytes > BytesPerFrame;  // too dear to keep on the chance of its return
    _entry->source->dropAt = Frame + (fillsScreen ? 2 : UnloadDelay);
}

bool ReadValue(const Value& from, Picture& to) {
    if (!from.IsText()) return false;
    to = Picture(from.Text());
    return true;
}

PictureHold::PictureHold(std::string_view key, Kind kind) : _picture(key), _kind(kind) {
    if (!_picture) return;
    _picture._entry->source->holds++;
    _picture._entry->source->firmHolds += kind == Firm;
}

PictureHold::~PictureHold() {
    if (!_picture) return;
    _picture._entry->source->firmHolds -= _kind == Firm;
    if (--_picture._entry->source->holds == 0) _picture.Unload();
}

namespace Pictures {

const Picture& White() {
    static const Picture white = Picture::Make({1, 1, {255, 255, 255, 255}});
    return white;
}

std::vector<Picture> InFolder(std::string_view folder) {
    return Store::Get().InFolder(folder);
}

void Update(Renderer& renderer) {
    Store::Get().Update(renderer, BytesPerFrame);
}

bool Finish(Renderer& renderer) {
    FinishBackground();
    return Store::Get().Update(renderer, SIZE_MAX);
}

bool IsLoading() {
    return Store::Get().IsLoading();
}

void UnloadLarge() {
    Store::Get().UnloadLarge();
}

void SetDetail(float detail) {
    Detail = detail;
}

PictureParts FindParts(const Region& shown) {
    return Store::Get().FindParts(shown);
}

void ForgetRenderer() {
    Store::Get().ForgetRenderer();
}

size_t NewTextureBytes() {
    return Store::Get().NewBytes();
}

size_t TextureBytes() {
    return Store::Get().Bytes();
}

}  // namespace Pictures
