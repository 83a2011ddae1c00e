// An animation as data: what changes on the nodes below its player, and which operations are called when. Numbers count
// from how things stand without it, so a clip fits any place.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/clips/ease.h"
#include "engine/graphics/picture.h"

struct Clip {
    enum class What : uint8_t { X, Y, Rotation, Scale, Alpha, Active, Picture, Color, Fill };
    using Numbers = std::array<float, 4>;
    struct Key {
        double time;
        Ease ease;  // of the way that leads to it
        Numbers numbers;
    };
    struct Track {
        std::string node;  // path from the player's node
        What what;
        std::vector<Key> keys;
        std::vector<Picture> pictures;    // of the keys
        size_t KeyAt(double time) const;  // the last one that was reached; before the first: the first
        Numbers At(double time) const;
    };
    struct Event {
        double time;
        std::string operation, text;
    };

    std::string name;
    double length = 1;  // seconds
    bool loop = false;
    std::vector<Track> tracks;
    std::vector<Event> events;  // by time

    // "girl/cheer", read once. None and a line in the log where there is none.
    static Clip* Find(std::string_view name);
    bool Calls(std::string_view operation) const;
    void AddEvent(double time, std::string operation, std::string text = "");  // stays for all its players
};

// What a player calls its clips: in templates ["pulse", ...] or {"Idle": "girl/stand", ...}.
struct ClipNames {
    struct Entry {
        std::string name;
        Clip* clip;
    };
    std::shared_ptr<const std::vector<Entry>> entries;
    Clip* Find(std::string_view name) const;
    std::vector<std::string> Names() const;
    void Add(std::string name, Clip* clip);
};
bool ReadValue(const Value& from, ClipNames& to);
