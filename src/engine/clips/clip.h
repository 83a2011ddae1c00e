// Keyframe animation data: tracks that animate nodes, and events that call operations. Transform and alpha values are
// relative to the rest pose, so a clip works at any position.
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
        Ease ease;  // from the previous key to this one
        Numbers numbers;
    };
    struct Track {
        std::string node;  // relative to the ClipPlayer's node
        What what;
        std::vector<Key> keys;
        std::vector<Picture> pictures;    // one per key
        size_t KeyAt(double time) const;  // the last key reached, or else the first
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

    // Loads and caches a clip by name ("girl/cheer"). Null, with an error in the log, if there is no such file.
    static Clip* Find(std::string_view name);
    bool Calls(std::string_view operation) const;
    void AddEvent(double time, std::string operation, std::string text = "");  // affects every user of the cached clip
};

// A ClipPlayer's clips by name. In templates: ["pulse", ...] or {"Idle": "girl/stand", ...}.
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
