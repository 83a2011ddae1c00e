/*
 * Loads keyframe clips from JSON, keeps them in a cache by name and samples their tracks at a
 * given time. Clip::Find drives the loading: it reads the asset and hands it down through
 * ReadClip, ReadTrack and ReadKey, which pass errors back up as text for it to log. Players then
 * ask the tracks for their values. ClipNames maps names to these shared clips through a list that
 * is replaced as a whole, not edited.
 */
#include "engine/clips/clip.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/data/enum_names.h"
#include "engine/data/value.h"
#include "engine/io/files.h"

namespace {

constexpr std::pair<std::string_view, Clip::What> TrackNames[] = {{"x", Clip::What::X},
                                                                  {"y", Clip::What::Y},
                                                                  {"turn", Clip::What::Rotation},
                                                                  {"scale", Clip::What::Scale},
                                                                  {"alpha", Clip::What::Alpha},
                                                                  {"active", Clip::What::Active},
                                                                  {"picture", Clip::What::Picture},
                                                                  {"color", Clip::What::Color},
                                                                  {"fill", Clip::What::Fill}};

// Returns an error message, or "" on success.
std::string ReadKey(const Value& from, Clip::Track& track) {
    Clip::Key key{from[0].Real(), Ease::Linear, {}};
    const Value& value = from[1];
    if (!from[0].IsNumber() || value.IsNull()) return "a key is [time, value, ease]";
    if (from.Size() > 2 && !ReadValue(from[2], key.ease)) return "unknown ease \"" + from[2].Text() + '"';
    if (track.what == Clip::What::Picture) {
        // Grows in step with the keys, so that the index from KeyAt also finds the picture.
        track.pictures.emplace_back(value.Text());
    } else if (track.what == Clip::What::Color) {
        const std::optional<Color> color = ParseColor(value.Text());
        if (!color) return "\"" + value.Text() + "\" is no colour";
        key.numbers = {color->red, color->green, color->blue, color->alpha};
    } else if (value.IsList()) {
        key.numbers = {float(value[0].Real()), float(value[1].Real())};
    } else {
        // One number fills all four places, so a scale of 1.5 applies to both axes, while [1, 2]
        // sets them separately. True becomes 1, which switches an Active track on.
        key.numbers.fill(value.IsBool() ? float(value.Bool()) : float(value.Real()));
    }
    track.keys.push_back(key);
    return "";
}

std::string ReadTrack(const Value& from, Clip& clip) {
    Clip::Track track{from["node"].Text(), {}, {}, {}};
    if (!ReadEnum(from["what"], track.what, TrackNames)) return "unknown \"what\": \"" + from["what"].Text() + '"';
    for (const Value& key : from["keys"].Items()) {
        // One bad key drops the whole track, since it joins the clip only at the end.
        if (const std::string error = ReadKey(key, track); !error.empty()) return error;
    }
    // KeyAt and At index the keys without a check, so a track must have at least one.
    if (track.keys.empty()) return "a track without keys";
    clip.tracks.push_back(std::move(track));
    return "";
}

std::string ReadClip(const std::string& text, Clip& clip) {
    std::string error;
    const Value file = ParseJson(text, &error);
    if (!error.empty()) return error;
    clip.length = file["length"].Real();
    clip.loop = file["loop"].Bool();
    for (const Value& track : file["tracks"].Items()) {
        const std::string more = ReadTrack(track, clip);
        // Keeps the first error but goes on, so one bad track doesn't cost the clip its other
        // tracks.
        if (error.empty()) error = more;
    }
    for (const Value& event : file["events"].Items()) {
        clip.AddEvent(event[0].Real(), event[1].Text(), event[2].Text());
    }
    if (clip.length <= 0) {
        // The length must stay positive, because a looping player divides by it.
        clip.length = 1;
        return "it needs a length";
    }
    return error;
}

}  // namespace

// The keys must be in order of time, as the search stops at the first later one. With keys at 0,
// 0.5 and 1, a time of 0.7 gives index 1. Of two keys at the same time, the later one wins, which
// makes a sudden jump possible.
size_t Clip::Track::KeyAt(double time) const {
    size_t key = 0;
    while (key + 1 < keys.size() && keys[key + 1].time <= time) key++;
    return key;
}

Clip::Numbers Clip::Track::At(double time) const {
    const size_t place = KeyAt(time);
    const Key& key = keys[place];
    // Holds the first value before the first key and the last value after the last key.
    if (time <= key.time || place + 1 == keys.size()) return key.numbers;
    const Key& next = keys[place + 1];
    // With keys at 1 and 3, a time of 1.5 gives 0.25 before easing. The divisor can't be 0, as
    // KeyAt stopped because the next key is later than `time`.
    const float part = float(Eased(next.ease, (time - key.time) / (next.time - key.time)));
    Numbers now;
    for (size_t i = 0; i < now.size(); i++) now[i] = key.numbers[i] + (next.numbers[i] - key.numbers[i]) * part;
    return now;
}

Clip* Clip::Find(std::string_view name) {
    static std::unordered_map<std::string, std::unique_ptr<Clip>> clips;
    // The entry is made before the file is read, so a missing clip is logged once and later calls
    // return null without trying again. Clips stay in the map, which keeps the returned pointers
    // valid.
    const auto [place, isNew] = clips.try_emplace(std::string(name));
    if (!isNew) return place->second.get();
    const auto text = ReadAsset("views/clips/" + place->first + ".json");
    if (!text) {
        LogError("there is no clip \"{}\"", name);
        return nullptr;
    }
    place->second = std::make_unique<Clip>();
    place->second->name = name;
    const std::string error = ReadClip(*text, *place->second);
    // A faulty clip is still returned, with whatever could be read.
    if (!error.empty()) LogError("clips/{}.json: {}", name, error);
    return place->second.get();
}

bool Clip::Calls(std::string_view operation) const {
    return std::ranges::find(events, operation, &Event::operation) != events.end();
}

void Clip::AddEvent(double time, std::string operation, std::string text) {
    // Goes behind events of the same time, so these keep the order in which they were added.
    // ClipPlayer relies on the sorting when it takes the last event as the latest.
    const auto later = std::ranges::upper_bound(events, time, {}, &Event::time);
    events.insert(later, {time, std::move(operation), std::move(text)});
}

Clip* ClipNames::Find(std::string_view name) const {
    if (!entries) return nullptr;
    const auto found = std::ranges::find(*entries, name, &Entry::name);
    return found == entries->end() ? nullptr : found->clip;
}

std::vector<std::string> ClipNames::Names() const {
    std::vector<std::string> names;
    for (size_t i = 0; entries && i < entries->size(); i++) names.push_back((*entries)[i].name);
    return names;
}

void ClipNames::Add(std::string name, Clip* clip) {
    // Works on a copy because other ClipNames may share the list; they keep the old one. An entry
    // with the same name is replaced.
    auto more = entries ? *entries : std::vector<Entry>();
    std::erase_if(more, [&](const Entry& entry) { return entry.name == name; });
    more.push_back({std::move(name), clip});
    entries = std::make_shared<const std::vector<Entry>>(std::move(more));
}

// In a list, the name is also the file: "pulse" loads and finds "pulse". In a map, {"Idle":
// "girl/stand"} loads girl/stand and finds it as "Idle". A clip that can't be loaded leaves an
// entry with a null pointer, which Find returns like an unknown name.
bool ReadValue(const Value& from, ClipNames& to) {
    std::vector<ClipNames::Entry> entries;
    for (const Value& name : from.Items()) entries.push_back({name.Text(), Clip::Find(name.Text())});
    for (const auto& [name, file] : from.Members()) entries.push_back({name, Clip::Find(file.Text())});
    to.entries = std::make_shared<const std::vector<ClipNames::Entry>>(std::move(entries));
    return from.IsList() || from.IsMap();
}
