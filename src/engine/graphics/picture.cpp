#include "engine/graphics/picture.h"

#include <algorithm>
#include <cassert>
#include <cstring>
#include <map>
#include <memory>
#include <sstream>

#include "engine/base/log.h"
#include "engine/data/value.h"
#include "engine/graphics/shared_pages.h"
#include "engine/platform/background.h"
#include "engine/platform/files.h"

namespace {

constexpr size_t BytesPerFrame = size_t(4) << 20;  // sent to the renderer
constexpr size_t MostBytes = size_t(256) << 20;    // of textures; beyond that go those that were not drawn for longest
constexpr int FramesToKeep = 120;                  // but not what was drawn so lately
constexpr int SmallSide = 512;  // smaller pictures are drawn smaller still here and there: they get mipmaps
constexpr float PageSide = 2048;

int Frame = 0;     // counts drawings
float Detail = 1;  // with which files are read

}  // namespace

// What is sent to the renderer as one: a picture's file, a baked page of small ones, or pixels made by code.
struct PictureSource {
    enum State { Idle, Loading, Sending, Ready, Failed } state = Idle;
    std::string file;
    PictureForm form;
    PictureFile pixels;                       // on their way to the renderer; those made by code stay
    int sentRows = 0;                         // of the first level
    int changedFrom = 0, changedTo = 0;       // rows
    int texture = -1;                         // of its own
    std::optional<SharedPages::Place> place;  // else, for those with an edge
    size_t bytes = 0;
    int lastUse = 0;
    int owners = 0;               // entries, of those made by code
    std::vector<Action> waiting;  // for its pixels
    bool IsMade() const { return file.empty(); }

    void ForgetTexture() {
        texture = -1;
        place.reset();
        bytes = 0;
        sentRows = 0;
    }
};

struct PictureEntry {
    std::string key;
    Slices slices;
    Region region;  // its place in the texture
    PictureSource* source = nullptr;
    int copies = 0;  // of those made by code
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

    PictureSource* AddMade(Pixels pixels) {
        auto* source = new PictureSource;
        source->pixels.levels.push_back(std::move(pixels));
        source->state = PictureSource::Sending;
        _present.push_back(source);
        return source;
    }
    void RemoveMade(PictureSource* source) {
        if (source->texture >= 0) _dropped.push_back(source->texture);
        _bytes -= source->bytes;
        std::erase(_present, source);
        delete source;
    }

    void Want(PictureSource& source) {
        if (source.state != PictureSource::Idle || !_starts) return;
        source.state = PictureSource::Loading;
        _present.push_back(&source);
        const auto pixels = std::make_shared<PictureFile>();
        const PictureForm form = {source.form.edge || (source.form.mipmaps && _mipmaps), source.form.edge, Detail};
        RunInBackground([pixels, file = source.file, form] { *pixels = ReadPicture(file, form); },
                        [pixels, &source] {
                            const bool isRead = !pixels->levels.empty();
                            source.pixels = std::move(*pixels);
                            source.state = isRead ? PictureSource::Sending : PictureSource::Failed;
                            if (!isRead) LogError("the picture {} can't be read", source.file);
                            for (const Action& call : std::exchange(source.waiting, {})) call();
                        });
    }

    bool Update(Renderer& renderer, size_t budget) {  // answers whether there is more to see now
        Frame++;
        if (_starts != renderer.Starts()) Restart(renderer);
        for (int texture : std::exchange(_dropped, {})) renderer.RemoveTexture(texture);
        bool more = false;
        for (PictureSource* source : _present) {
            if (source->state == PictureSource::Sending && budget) {
                Send(*source, renderer, budget);
                more |= source->state == PictureSource::Ready;
            }
            SendChanges(*source, renderer);
        }
        if (Bytes() > Most()) DropOldest(renderer);
        return more;
    }

    size_t Bytes() const { return _bytes + _pages.Bytes(); }
    static size_t Most() { return size_t(double(MostBytes) * Detail * Detail); }

private:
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
            const bool alone = page == "-";
            const std::string picture = _folder + (alone ? "/pictures/" + key : "/pages/" + page) + ".webp";
            PictureSource& source = _sources[picture];
            source.file = picture;
            const float side = std::max(width, height);
            source.form = {!alone || side <= SmallSide,
                           alone && side <= SharedPages::LargestPicture ? SharedPages::Edge : 0};
            const Region onPage = {-1, x / PageSide, y / PageSide, (x + width) / PageSide, (y + height) / PageSide};
            _entries[key] = {key, slices, alone ? Region{} : onPage, &source, 0};
        }
    }

    void Restart(Renderer& renderer) {  // the first time, or after the device took everything away
        _starts = renderer.Starts();
        _mipmaps = renderer.CanShrinkSmoothly();
        _bytes = 0;
        _dropped.clear();
        _pages.Forget();
        for (PictureSource* source : _present) {
            source->ForgetTexture();
            if (source->state != PictureSource::Ready) continue;
            source->state = source->IsMade() ? PictureSource::Sending : PictureSource::Idle;
        }
        std::erase_if(_present, [](PictureSource* source) { return source->state == PictureSource::Idle; });
    }

    void Send(PictureSource& source, Renderer& renderer, size_t& budget) {
        if (source.form.edge) return SendToPage(source, renderer, budget);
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
        const int rows = std::min(first.height - source.sentRows, int(std::min(budget / row + 1, size_t(1) << 20)));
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
        source.lastUse = Frame;
        source.changedFrom = source.changedTo = 0;
        if (!source.IsMade()) source.pixels = {};
    }

    void SendToPage(PictureSource& source, Renderer& renderer, size_t& budget) {
        budget -= std::min(budget, source.pixels.levels[0].bytes.size());
        source.place = _pages.Add(source.pixels, renderer);
        source.state = PictureSource::Ready;
        source.lastUse = Frame;
        source.pixels = {};
    }

    void SendChanges(PictureSource& source, Renderer& renderer) {
        if (source.state != PictureSource::Ready || source.changedFrom == source.changedTo) return;
        const Pixels& pixels = source.pixels.levels[0];
        renderer.SetPixels(source.texture, 0, 0, source.changedFrom, pixels.width,
                           source.changedTo - source.changedFrom,
                           &pixels.bytes[size_t(source.changedFrom * pixels.width) * 4]);
        source.changedFrom = source.changedTo = 0;
    }

    void DropOldest(Renderer& renderer) {
        std::sort(_present.begin(), _present.end(), [](auto* a, auto* b) { return a->lastUse > b->lastUse; });
        for (size_t i = _present.size(); i-- > 0 && Bytes() > Most();) {
            PictureSource& source = *_present[i];
            if (Frame - source.lastUse < FramesToKeep) return;
            if (source.IsMade() || source.state != PictureSource::Ready) continue;
            if (source.place) {
                _pages.Remove(*source.place, renderer);
            } else {
                renderer.RemoveTexture(source.texture);
            }
            _bytes -= source.bytes;
            source.ForgetTexture();
            source.state = PictureSource::Idle;
            _present.erase(_present.begin() + std::ptrdiff_t(i));
        }
    }

    std::string _folder;
    std::map<std::string, PictureEntry, std::less<>> _entries;  // stay for ever: pictures point to them
    std::map<std::string, PictureSource> _sources;
    std::vector<PictureSource*> _present;  // all but the idle ones
    std::vector<int> _dropped;             // textures
    SharedPages _pages;
    int _starts = 0;
    size_t _bytes = 0;
    bool _mipmaps = true;
};

bool IsMade(const PictureEntry* entry) {
    return entry && entry->key.empty();
}

}  // namespace

Picture::Picture(std::string_view key) : _entry(key.empty() ? nullptr : Store::Get().FindOrReport(key)) {}

Picture::Picture(PictureEntry* entry) : _entry(entry) {
    entry->copies++;
    entry->source->owners++;
}

Picture::Picture(const Picture& other) : _entry(other._entry) {
    if (IsMade(_entry)) _entry->copies++;
}

Picture::~Picture() {
    if (!IsMade(_entry) || --_entry->copies > 0) return;
    if (--_entry->source->owners == 0) Store::Get().RemoveMade(_entry->source);
    delete _entry;
}

bool Picture::Exists(std::string_view key) {
    const PictureEntry* entry = Store::Get().Find(key);
    return entry && !entry->source->IsMade();  // not the placeholder of a missing one
}

Picture Picture::Make(Pixels pixels) {
    const Slices slices = {{float(pixels.width), float(pixels.height)}};
    return Picture(new PictureEntry{"", slices, {}, Store::Get().AddMade(std::move(pixels)), 0});
}

Picture Picture::Part(const Box& pixels) const {
    assert(IsMade(_entry));
    const Pixels& all = _entry->source->pixels.levels[0];
    const auto width = float(all.width), height = float(all.height);
    const Region region = {-1, pixels.x / width, pixels.y / height, pixels.Right() / width, pixels.Top() / height};
    return Picture(new PictureEntry{"", {{pixels.width, pixels.height}}, region, _entry->source, 0});
}

void Picture::Change(int x, int y, const Pixels& part) {
    assert(IsMade(_entry));
    PictureSource& source = *_entry->source;
    Pixels& all = source.pixels.levels[0];
    const int fromX = std::max(0, -x), toX = std::min(part.width, all.width - x);
    const int fromY = std::max(0, -y), toY = std::min(part.height, all.height - y);
    if (fromX >= toX || fromY >= toY) return;
    for (int row = fromY; row < toY; row++) {
        std::memcpy(&all.bytes[size_t((y + row) * all.width + x + fromX) * 4],
                    &part.bytes[size_t(row * part.width + fromX) * 4], size_t(toX - fromX) * 4);
    }
    const bool none = source.changedFrom == source.changedTo;
    source.changedFrom = none ? y + fromY : std::min(source.changedFrom, y + fromY);
    source.changedTo = none ? y + toY : std::max(source.changedTo, y + toY);
    if (source.state == PictureSource::Sending) source.sentRows = 0;
}

void Picture::SetSlices(const Slices& slices) {
    assert(IsMade(_entry));
    _entry->slices = slices;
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
    PictureSource& source = *_entry->source;
    Region region = _entry->region;
    if (source.state != PictureSource::Ready) {
        Store::Get().Want(source);
        return region;
    }
    source.lastUse = Frame;
    if (source.place) return source.place->region;
    region.texture = source.texture;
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

bool ReadValue(const Value& from, Picture& to) {
    if (!from.IsText()) return false;
    to = Picture(from.Text());
    return true;
}

namespace Pictures {

const Picture& White() {
    static const Picture white = Picture::Make({1, 1, {255, 255, 255, 255}});
    return white;
}

void Update(Renderer& renderer) {
    Store::Get().Update(renderer, BytesPerFrame);
}

bool Finish(Renderer& renderer) {
    FinishBackground();
    return Store::Get().Update(renderer, SIZE_MAX);
}

void SetDetail(float detail) {
    Detail = detail;
}

size_t TextureBytes() {
    return Store::Get().Bytes();
}

}  // namespace Pictures
