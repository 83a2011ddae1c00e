#include "engine/graphics/picture.h"

#include "engine/data/value.h"
#include "engine/graphics/picture_list.h"
#include "engine/io/thread_pool.h"

Picture::Picture(std::string_view key) : _entry(key.empty() ? nullptr : PictureList::Get().FindOrPlaceholder(key)) {}

Picture::Picture(PictureEntry* entry) : _entry(entry) {
    entry->copies = 1;
}

Picture::Picture(const Picture& other) : _entry(other._entry) {
    if (_entry && _entry->copies) _entry->copies++;
}

Picture::~Picture() {
    if (!_entry || !_entry->copies || --_entry->copies > 0) return;
    if (!_entry->source->IsPlain()) PictureCache::Get().Delete(_entry->source);
    delete _entry;
}

bool Picture::Exists(std::string_view key) {
    const PictureEntry* entry = PictureList::Get().Find(key);
    return entry && !entry->source->IsMade();  // not the placeholder of a missing one
}

Picture Picture::Make(Pixels pixels) {
    const Slices slices = {{float(pixels.width), float(pixels.height)}};
    return Picture(new PictureEntry{"", slices, {}, PictureCache::Get().AddMade(std::move(pixels))});
}

Picture Picture::PlaceOn(TextureAtlas& atlas, float scale) const {
    if (!_entry || !_entry->source->IsPlain() || _entry->source->IsBaked()) return *this;
    PictureSource* placed = PictureCache::Get().AddPlaced(*_entry->source, GetSize(), atlas, scale);
    return placed ? Picture(new PictureEntry{_entry->key, _entry->slices, {}, placed}) : Picture();
}

const AtlasSlot* Picture::Slot() const {
    return _entry && _entry->source->plain ? &*_entry->source->slot : nullptr;
}

void Picture::LeaveAtlas() const {
    if (Slot()) PictureCache::Get().Delete(std::exchange(_entry->source, _entry->source->plain));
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
    return _entry ? PictureCache::Get().Use(*_entry->source, _entry->region) : Region();
}

void Picture::Prepare(Action whenLoaded) const {
    if (_entry) PictureCache::Get().Request(*_entry->source);
    if (!whenLoaded) return;
    if (_entry && _entry->source->state == PictureSource::Loading) {
        _entry->source->waiting.push_back(std::move(whenLoaded));
    } else {
        PostToMain([call = std::move(whenLoaded)] { call(); });
    }
}

void Picture::Decode() const {
    if (_entry) PictureCache::Get().Decode(*_entry->source);
}

void Picture::LimitDetail(float detail) const {
    if (_entry && !_entry->source->isBakedPage) _entry->source->mostDetail = detail;
}

bool Picture::IsLoaded() const {
    return _entry && _entry->source->state == PictureSource::Ready;
}

void Picture::Unload() const {
    if (_entry && !_entry->source->isBakedPage) PictureCache::Get().Unload(*_entry->source);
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
    std::vector<Picture> pictures;
    for (const std::string& key : PictureList::Get().KeysIn(folder)) pictures.emplace_back(key);
    return pictures;
}

bool IsLoading() {
    return PictureCache::Get().IsLoading();
}

void UnloadLarge() {
    PictureCache::Get().UnloadLarge();
}

void SetDetail(float detail) {
    PictureCache::Get().SetDetail(detail);
}

size_t TextureBytes() {
    return PictureCache::Get().Bytes();
}

}  // namespace Pictures
