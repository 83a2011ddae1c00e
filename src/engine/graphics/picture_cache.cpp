/*
 * Moves pictures from file to texture and back within a memory budget. A source goes from Idle
 * through Loading and Uploading to Ready, or ends in Failed. Use and Request start a background
 * decode, EndLoad takes the pixels over, and Upload sends them to the renderer a few megabytes per
 * frame. Sources that aren't Idle are listed in _present, which the frame steps walk. Textures are
 * freed in two steps: Drop queues them in _dropped, and BeginFrame removes them, because only
 * there is a renderer at hand.
 */
#include "engine/graphics/picture_cache.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/base/log.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"

namespace {

constexpr size_t MaxBytes = size_t(120) << 20;      // texture budget; above it the least recently used are freed
constexpr size_t MaxBytesHeld = size_t(127) << 20;  // above this, softly held textures are freed too
constexpr size_t MostKept = size_t(4) << 20;        // larger pictures are unloaded without delay
constexpr size_t MostSharedPages = 3;               // above this, a scene change also unloads the small pictures
// Textures drawn within this many frames are kept: they may only be blinking, as bulbs and eyes do.
constexpr int FramesToKeep = 60, FramesToKeepSmall = 600;
constexpr int UnloadDelay = 90;  // frames; a picture that blinks, or comes back at once, is not decoded again

int FramesToSpare(const PictureSource& source) {
    return source.options.trims ? FramesToKeep : FramesToKeepSmall;
}

}  // namespace

PictureCache& PictureCache::Get() {
    static PictureCache& cache = *new PictureCache;  // leaked: clips and templates hold pictures until exit
    return cache;
}

// There is no file to read, so the source starts at Uploading and is listed at once. UploadAlone
// leaves its pixels in memory, since Restart has nothing else to restore it from.
PictureSource* PictureCache::AddMade(Pixels pixels) {
    auto* source = new PictureSource;
    if (pixels.bytes.size() == 4 && pixels.bytes[3] == 255) source->opaque = {{Region()}};  // a plain colour
    source->pixels.levels.push_back(std::move(pixels));
    source->state = PictureSource::Uploading;
    _present.push_back(source);
    return source;
}

PictureSource* PictureCache::AddPlaced(PictureSource& plain, Size size, TextureAtlas& atlas, float scale) {
    scale = std::min(scale, _detail);
    // A slot can't grow later, so a large picture is placed at the detail the window needs now.
    // With scale 1, _screenDetail 0.5 and a width of 200, the slot is 100 wide. Use switches to
    // the plain picture if the window grows.
    const bool followsScreen = !atlas.GetOptions().mipmaps && plain.options.trims && _screenDetail < scale;
    const DecodeOptions options = {atlas.GetOptions().mipmaps, TextureAtlas::Edge, false,
                                   followsScreen ? _screenDetail : scale};
    const auto slot =
        atlas.InsertArea(ScaledSide(int(size.width), options.detail), ScaledSide(int(size.height), options.detail));
    if (!slot) return nullptr;
    auto* source = new PictureSource;
    source->file = plain.file;
    source->options = options;
    source->atlas = &atlas;
    source->slot = slot;
    source->plain = &plain;
    source->followsScreen = followsScreen;
    return source;
}

void PictureCache::Delete(PictureSource* source) {
    if (source->texture >= 0) _dropped.push_back(source->texture);
    _bytes -= source->bytes;
    std::erase(_present, source);
    // Whoever waits for this picture still gets an answer. The lambda holds a copy of the call, as
    // the source is deleted before it runs.
    for (const Action& call : source->waiting) PostToMain([call] { call(); });
    delete source;
}

// --- Loading

void PictureCache::Touch(PictureSource& source) const {
    source.lastUse = _frame;
    source.dropAt.reset();
}

// Cheap to call in every frame: unless the source is Idle, this just marks it as used and cancels
// a planned unload.
void PictureCache::Request(PictureSource& source) {
    Touch(source);
    if (!BeginLoad(source)) return;
    const auto pixels = std::make_shared<DecodedPicture>();
    // The file name and options are copied, so the background thread doesn't touch the source,
    // which the main thread may change meanwhile. The result travels in the shared pointer.
    const auto read = [pixels, file = source.file, options = OptionsFor(source)] {
        *pixels = DecodePicture(file, options);
    };
    const auto done = [pixels, &source] {
        if (source.state == PictureSource::Loading) EndLoad(source, std::move(*pixels));  // else Decode was first
        // The list is emptied before the calls run, so a callback may add another one. They run
        // after a failed read too.
        for (const Action& call : std::exchange(source.waiting, {})) call();
    };
    RunInBackground(read, {&source, done});
}

// Also takes over a load that is already running: the state is Loading then, so the file is
// decoded here and the background result is ignored when it arrives. The upload still waits for
// the next Upload, but isWaitedFor lets it pass in one go.
void PictureCache::Decode(PictureSource& source) {
    Touch(source);
    BeginLoad(source);
    source.isWaitedFor = source.state != PictureSource::Ready;
    if (source.state == PictureSource::Loading) EndLoad(source, DecodePicture(source.file, OptionsFor(source)));
}

// Loading can't start before Restart has set _starts. A Failed source isn't Idle, so a bad file
// isn't read again in each frame. Code that sets a source to Idle must also take it out of
// _present before this runs, or it would be listed twice.
bool PictureCache::BeginLoad(PictureSource& source) {
    if (source.state != PictureSource::Idle || !_starts) return false;
    source.state = PictureSource::Loading;
    _present.push_back(&source);
    return true;
}

DecodeOptions PictureCache::OptionsFor(const PictureSource& source) const {
    DecodeOptions options = source.options;
    // A placed picture must keep the detail its slot was measured for. For others the lowest limit
    // wins: with _detail 1, mostDetail 0.75 and _screenDetail 0.5, a large picture gets 0.5 and a
    // small one 0.75.
    if (!source.plain) options.detail = std::min({_detail, source.mostDetail, options.trims ? _screenDetail : 1});
    if (source.atlas != &_sharedAtlas) options.mipmaps &= _mipmaps;
    return options;
}

void PictureCache::EndLoad(PictureSource& source, DecodedPicture pixels) {
    const bool isRead = !pixels.levels.empty();
    // Kept apart from the pixels, which are freed after the upload, while these are still needed
    // to find the visible and opaque parts.
    source.whole = pixels.whole;
    source.opaque = pixels.opaque;
    source.pixels = std::move(pixels);
    source.state = isRead ? PictureSource::Uploading : PictureSource::Failed;
    if (!isRead) LogError("NewSprite Error : {} in {}", source.pixels.error, source.file);
}

// Picks the best texture available now: the source itself, else its coarse predecessor, else the
// plain picture. If none is ready, onPage goes back as it came.
Region PictureCache::Use(PictureSource& wanted, Region onPage) {
    PictureSource* source = &wanted;
    if (source->followsScreen && source->options.detail < std::min(_detail, _screenDetail)) {  // the window has grown
        Request(*source->plain);
        if (source->plain->state == PictureSource::Ready) source = source->plain;
    }
    if (source->state != PictureSource::Ready) {
        if (WasEvicted(*source)) Decode(*source);  // its holder expects it at once
        Request(*source);
        // Counts as drawn although it isn't ready, so that it isn't evicted as soon as it has
        // loaded.
        source->lastDrawn = _frame;
        if (source->coarse.texture >= 0) return source->coarse;
        source = source->plain;  // fallback until the atlas has the pixels
        if (!source || source->state != PictureSource::Ready) return onPage;
    }
    // Marks the source that is really drawn. A plain picture standing in for a placed one thus
    // stays loaded while it is needed.
    Touch(*source);
    source->lastDrawn = _frame;
    if (!source->isBakedPage) return source->Shown();
    onPage.texture = source->texture;
    return onPage;
}

bool PictureCache::IsLoading() const {
    return std::ranges::any_of(_present, [](const PictureSource* source) {
        return source->state == PictureSource::Loading ||
               (source->state == PictureSource::Uploading && !source->IsMade() && !source->IsHeldBack());
    });
}

// Many pictures can share an atlas texture, so the texture alone doesn't identify one. The centre
// of the shown region does: it lies inside the picture's area even if its edges touch a neighbour.
PictureParts PictureCache::FindParts(const Region& shown) const {
    const float u = (shown.left + shown.right) / 2, v = (shown.top + shown.bottom) / 2;
    for (const PictureSource* source : _present) {
        if (source->state != PictureSource::Ready || source->Texture() != shown.texture) continue;
        const Region all = source->Shown();
        for (size_t i = 0; i < source->opaque.size(); i++) {
            const Region area = PartOf(all, source->options.areas[i]);
            if (u < area.left || u > area.right || v < area.top || v > area.bottom) continue;
            PictureParts parts = {source->opaque[i]};
            for (std::optional<Region>& opaque : parts.opaque) {
                if (opaque) opaque = PartOf(all, *opaque);
            }
            if (source->options.trims) parts.visible = Region{all.texture};
            return parts;
        }
    }
    return {};
}

// --- Uploading

void PictureCache::Update(Renderer& renderer) {
    constexpr size_t BytesPerFrame = size_t(4) << 20;
    BeginFrame(renderer);
    Upload(renderer, BytesPerFrame);
}

bool PictureCache::Finish(Renderer& renderer) {
    FinishBackground();
    BeginFrame(renderer);
    return Upload(renderer, SIZE_MAX);
}

// Restart comes first because it clears _dropped: after a context loss those numbers could name
// new textures. The removals come after the steps that drop pictures, so their memory is free
// before Upload allocates more.
void PictureCache::BeginFrame(Renderer& renderer) {
    _frame++;
    if (_starts != renderer.Starts()) Restart(renderer);
    FollowScreen();
    DropUnloaded();
    EvictOverBudget();
    ReloadHeld();
    for (int texture : std::exchange(_dropped, {})) renderer.RemoveTexture(texture);
    TextureAtlas::RemoveUnusedTextures(renderer);
}

bool PictureCache::Upload(Renderer& renderer, size_t budget) {
    const size_t mostNew = budget;
    bool more = false;
    _newBytes = 0;
    for (PictureSource* source : _present) {
        if (source->state != PictureSource::Uploading || !budget || source->IsHeldBack()) continue;
        // A picture for the shared atlas gets its slot here, as its size is known only after
        // decoding. Placed ones bring theirs along.
        if (source->atlas && !source->slot) {
            source->slot = source->atlas->InsertArea(source->pixels.width, source->pixels.height);
        }
        if (source->texture < 0) {  // allocating a texture costs its full size, however few rows are uploaded now
            const size_t page = source->slot ? source->atlas->BytesToMake(source->slot->page) : 0;
            const size_t size = std::max(page, source->pixels.levels[0].bytes.size());
            // The first new texture of a frame passes whatever its size, or one above the budget
            // would never start. After one of 6 MB, another of 1 MB waits for the next frame.
            if (_newBytes && _newBytes + size > mostNew) continue;
            _newBytes += size;
        }
        if (source->atlas) {
            UploadToAtlas(*source, renderer, budget);
        } else {
            UploadAlone(*source, renderer, budget);
        }
        more |= source->state == PictureSource::Ready;
    }
    // Must stay outside the loop, because it sorts _present and erases from it.
    if (more) EvictOverBudget();  // atlas pages may have grown
    return more;
}

void PictureCache::UploadAlone(PictureSource& source, Renderer& renderer, size_t& budget) {
    const std::vector<Pixels>& levels = source.pixels.levels;
    const Pixels& first = levels[0];
    if (std::max(first.width, first.height) > renderer.LargestTexture()) {
        LogError("a picture of {} x {} is too large for this device: {}", first.width, first.height, source.file);
        source.state = PictureSource::Failed;
        return;
    }
    if (source.texture < 0) {
        source.texture = renderer.AddTexture(Renderer::Format::Color, first.width, first.height, int(levels.size()));
    }
    const size_t row = size_t(first.width) * 4;
    // At least one row goes up per call, so even a row larger than the budget makes progress. With
    // 4 MB left, a picture of 1024 x 2048 has rows of 4096 bytes: 1025 rows go now and 1023 in the
    // next frame.
    const size_t mostRows = std::exchange(source.isWaitedFor, false) ? SIZE_MAX : budget / row + 1;
    const int rows = int(std::min(size_t(first.height - source.uploadedRows), mostRows));
    renderer.SetPixels(source.texture, 0, 0, source.uploadedRows, first.width, rows,
                       &first.bytes[size_t(source.uploadedRows) * row]);
    source.uploadedRows += rows;
    budget -= std::min(budget, size_t(rows) * row);
    if (source.uploadedRows < first.height) return;
    source.bytes = 0;
    for (size_t level = 0; level < levels.size(); level++) {
        const Pixels& pixels = levels[level];
        source.bytes += pixels.bytes.size();
        if (level)
            renderer.SetPixels(source.texture, int(level), 0, 0, pixels.width, pixels.height, pixels.bytes.data());
    }
    // Counted once complete. Until then BytesAfterUploads adds the size from the pixels, so
    // nothing is counted twice.
    _bytes += source.bytes;
    source.state = PictureSource::Ready;
    DropCoarse(source);
    if (!source.IsMade()) source.pixels = {};
}

void PictureCache::UploadToAtlas(PictureSource& source, Renderer& renderer, size_t& budget) {
    const DecodedPicture pixels = std::exchange(source.pixels, {});
    budget -= std::min(budget, pixels.levels[0].bytes.size());
    // Pixels of another size would run into the neighbours on the page or leave part of the slot
    // unfilled.
    if (!source.slot || source.slot->width != pixels.width || source.slot->height != pixels.height) {
        LogError("the picture {} has another size than the list of pictures says", source.file);
        source.state = PictureSource::Failed;
        return;
    }
    source.atlas->AddTexture(*source.slot, pixels, renderer);
    source.state = PictureSource::Ready;
    source.lastUse = _frame;
    if (source.plain) source.plain->dropAt = _frame + UnloadDelay;
}

void PictureCache::Restart(Renderer& renderer) {  // on first use, or after a GL context loss
    _starts = renderer.Starts();
    _mipmaps = renderer.SupportsNpotMipmaps();
    _bytes = 0;
    _dropped.clear();
    TextureAtlas::ForgetTextures();
    _sharedAtlas.Reset(true);
    // Pictures that were half uploaded still have their pixels and begin again at row 0. Those
    // being decoded go on undisturbed. Ready ones from files become Idle and reload when next
    // used.
    for (PictureSource* source : _present) {
        ForgetTexture(*source);
        source->coarse = {};
        if (source->state != PictureSource::Ready) continue;
        source->state = source->IsMade() ? PictureSource::Uploading : PictureSource::Idle;
    }
    ForgetIdle();
}

// Reloads large pictures when the window has grown.
void PictureCache::FollowScreen() {
    constexpr float Steps = 8;  // so that dragging the window's edge doesn't reload in every frame
    const float scale = World::ScreenPixels().height / World::ScreenSize().height;
    // Rounds up to eighths: 720 pixels for a height of 1080 give 0.667, or 5.33 steps, so 6 / 8 =
    // 0.75. The 0.01 keeps a rounding error just above a step from costing a whole one.
    const float before = std::exchange(_screenDetail, std::clamp(std::ceil(scale * Steps - 0.01f) / Steps, 0.25f, 1.f));
    if (_screenDetail <= before || before >= _detail) return;
    // Walks a copy, since the loop erases from _present and Request appends to it. The old texture
    // is drawn as coarse until the sharper one is ready.
    for (PictureSource* source : std::vector(_present)) {
        if (!source->options.trims || source->state != PictureSource::Ready) continue;
        source->coarse = source->Shown();
        _bytes -= source->bytes;
        ForgetTexture(*source);
        source->state = PictureSource::Idle;
        std::erase(_present, source);
        Request(*source);
    }
}

// --- Freeing textures

void PictureCache::Unload(PictureSource& source) {
    // Only sets a date. DropUnloaded frees the picture then, unless Touch has cleared the date.
    source.dropAt = _frame + (source.bytes > MostKept ? 2 : UnloadDelay);
}

void PictureCache::UnloadLarge() {
    // Small pictures stay while they are few, or popups would miss icons for a moment after every level.
    const bool areSmallOnesMany = _sharedAtlas.TextureCount() > MostSharedPages;
    for (PictureSource* source : _present) {
        const bool isUnloaded = !source->options.mipmaps || (areSmallOnesMany && source->atlas == &_sharedAtlas);
        if (isUnloaded) source->dropAt = _frame + 2;              // so that one full frame is drawn first
        // In frame 1000 a large picture gets 942, so from frame 1002 on its 60 frames are over,
        // unless it is drawn again.
        source->lastDrawn = _frame + 2 - FramesToSpare(*source);  // no grace period for the old scene's pictures
    }
}

void PictureCache::DropUnloaded() {
    for (PictureSource* source : _present) {
        // A held picture keeps its date, so it goes in the first frame after the hold ends if it
        // wasn't used since.
        if (source->dropAt && _frame >= *source->dropAt && !source->holds) Drop(*source);
    }
    ForgetIdle();
}

// Leaves the source in _present, because callers are looping over it. They must call ForgetIdle
// afterwards. A source still Loading is left alone, and DropUnloaded tries again in the next
// frame.
void PictureCache::Drop(PictureSource& source) {
    if (source.IsMade() || source.firmHolds) return;
    if (source.state != PictureSource::Ready && source.state != PictureSource::Uploading) return;
    DropCoarse(source);
    // A placed picture keeps its slot for the next load, while one in the shared atlas gives its
    // slot back.
    if (source.plain) {
        source.atlas->UnloadTexture(*source.slot);
    } else if (source.slot) {
        source.atlas->RemoveTexture(*source.slot);
    }
    if (source.texture >= 0) _dropped.push_back(source.texture);
    _bytes -= source.bytes;
    ForgetTexture(source);
    source.pixels = {};
    source.state = PictureSource::Idle;
}

void PictureCache::DropCoarse(PictureSource& source) {
    if (source.coarse.texture >= 0) _dropped.push_back(std::exchange(source.coarse.texture, -1));
}

// Doesn't touch the total, so subtract source.bytes from _bytes before calling this.
void PictureCache::ForgetTexture(PictureSource& source) {
    if (!source.plain) source.slot.reset();
    source.texture = -1;
    source.bytes = 0;
    source.uploadedRows = 0;
}

void PictureCache::ForgetIdle() {
    std::erase_if(_present, [](PictureSource* source) { return source->state == PictureSource::Idle; });
}

// Bytes grow with the area, so the detail counts twice: at 0.5, a budget of 120 MB becomes 30 MB.
size_t PictureCache::AtDetail(size_t bytes) const {
    return size_t(double(bytes) * _detail * _detail);
}

size_t PictureCache::BytesAfterUploads() const {
    size_t bytes = Bytes();
    for (const PictureSource* source : _present) {
        if (source->state != PictureSource::Uploading || source->atlas) continue;
        for (const Pixels& level : source->pixels.levels) bytes += level.bytes.size();
    }
    return bytes;
}

bool PictureCache::IsEvictable(const PictureSource& source) const {
    return _frame - source.lastDrawn >= FramesToSpare(source) && !source.atlas && !source.isBakedPage &&
           !source.firmHolds;
}

bool PictureCache::WasEvicted(const PictureSource& source) const {
    return std::ranges::any_of(_evicted, [&](const auto& one) { return one.first == &source; });
}

void PictureCache::EvictOverBudget() {
    if (BytesAfterUploads() <= AtDetail(MaxBytes)) return;
    // Small pictures go last: they are many, and free little.
    std::ranges::sort(_present, {}, [](const PictureSource* s) { return std::pair(!s->options.trims, s->lastUse); });
    for (PictureSource* source : _present) {
        if (IsEvictable(*source) && !source->holds && BytesAfterUploads() > AtDetail(MaxBytes)) Drop(*source);
    }
    if (BytesAfterUploads() > AtDetail(MaxBytesHeld)) EvictHeld();
    ForgetIdle();
}

void PictureCache::EvictHeld() {
    std::ranges::sort(_present, {}, &PictureSource::bytes);  // smaller ones reload faster
    for (PictureSource* source : _present) {
        if (!source->bytes || !IsEvictable(*source) || BytesAfterUploads() <= AtDetail(MaxBytesHeld)) continue;
        // Noted before Drop, which sets bytes to 0. ReloadHeld needs the size to judge whether the
        // picture fits again.
        _evicted.emplace_back(source, source->bytes);
        Drop(*source);
    }
}

void PictureCache::ReloadHeld() {
    std::erase_if(_evicted,
                  [](const auto& one) { return !one.first->holds || one.first->state != PictureSource::Idle; });
    // Reloads one picture at a time, so that each decision sees the memory the last one took.
    if (_evicted.empty() || IsLoading()) return;
    constexpr size_t Spare = size_t(2) << 20;  // against load and unload cycles
    size_t needed = Bytes() + Spare;
    // Unheld pictures that could be evicted count as free. With 110 MB in use, 10 of them
    // evictable, 102 are needed including the spare 2, so a picture of 20 MB fits under 127.
    for (const PictureSource* source : _present) needed -= IsEvictable(*source) && !source->holds ? source->bytes : 0;
    const auto& [source, bytes] = _evicted.back();
    if (needed + bytes <= AtDetail(MaxBytesHeld)) Request(*source);
}
