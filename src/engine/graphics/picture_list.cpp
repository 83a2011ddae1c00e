#include "engine/graphics/picture_list.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

constexpr int SmallSide = 512;   // smaller pictures are often drawn scaled down, so they get mipmaps
constexpr int SharedSide = 256;  // smaller pictures go into the shared atlas
constexpr float PageSide = 2048;

}  // namespace

PictureList& PictureList::Get() {
    static PictureList& list = *new PictureList;  // leaked, as the cache is
    return list;
}

PictureEntry* PictureList::Find(std::string_view key) {
    if (_folder != ProgramFolders().assets) Read();
    if (key.ends_with(".bytes")) key.remove_suffix(6);
    const auto found = _entries.find(key);
    return found == _entries.end() || !found->second.source ? nullptr : &found->second;
}

PictureEntry* PictureList::FindOrPlaceholder(std::string_view key) {
    if (PictureEntry* known = Find(key)) return known;
    LogError("there is no picture \"{}\"", key);
    static PictureSource* const bright = PictureCache::Get().AddMade({1, 1, {255, 0, 255, 255}});
    PictureEntry& entry = _entries[std::string(key)];
    entry = {std::string(key), {{60, 60}}, {}, bright, 0};
    return &entry;
}

std::vector<std::string> PictureList::KeysIn(std::string_view folder) {
    if (_folder != ProgramFolders().assets) Read();
    const std::string start = std::string(folder) + "/";
    std::vector<std::string> keys;
    for (auto at = _entries.lower_bound(start); at != _entries.end() && at->first.starts_with(start); ++at) {
        keys.push_back(at->first);
    }
    return keys;
}

void PictureList::Read() {
    _folder = ProgramFolders().assets;
    constexpr const char* List = "pictures.txt";
    const std::optional<std::string> text = ReadAsset(List);
    if (!text) LogError("there is no list of pictures {}", List);
    std::istringstream lines(text.value_or(""));
    for (std::string line; std::getline(lines, line);) {
        if (!ReadLine(line)) LogError("{}: what is \"{}\"?", List, line);
    }
}

// The format is described in docs/architecture.md, "Baked assets".
bool PictureList::ReadLine(const std::string& line) {
    std::istringstream columns(line);
    std::string key, page;
    float width = 0, height = 0, x = 0, y = 0;
    if (!(columns >> key >> width >> height >> page >> x >> y)) return false;
    Slices slices = {{width, height}};
    columns >> slices.left >> slices.bottom >> slices.right >> slices.top;
    Size placed = {width, height};  // "board:128:128": its size on the page may differ
    if (const size_t colon = page.find(':'); colon != page.npos) {
        std::sscanf(&page[colon], ":%f:%f", &placed.width, &placed.height);
        page.resize(colon);
    }
    const bool alone = page == "-";
    const std::string file = (alone ? "pictures/" + key : "pages/" + page) + ".webp";
    const bool isOnPage = !alone && TextureAtlas::isSharing, isCutOut = !alone && !isOnPage;
    PictureSource& source = _sources[_folder + "/" + file + (isCutOut ? " " + key : "")];
    source.file = file;
    if (isOnPage && !std::exchange(source.isBakedPage, true)) source.options.areas.clear();
    if (isCutOut) source.options.part = {int(x), int(y), int(placed.width), int(placed.height)};
    const float side = std::max(width, height);
    source.atlas = isCutOut || (alone && side <= SharedSide) ? &PictureCache::Get().SharedAtlas() : nullptr;
    source.options.mipmaps = !alone || side <= SmallSide;
    source.options.edge = source.atlas ? TextureAtlas::Edge : 0;
    source.options.trims = !source.options.mipmaps;
    const Region onPage = {-1, x / PageSide, y / PageSide, (x + placed.width) / PageSide,
                           (y + placed.height) / PageSide};
    // Only stretched ones get large enough to hide something.
    if (isOnPage && slices != Slices{slices.picture}) source.options.areas.push_back(onPage);
    _entries[key] = {key, slices, isOnPage ? onPage : Region{}, &source, 0};
    return true;
}
