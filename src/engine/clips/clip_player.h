// Animation players for a node and its descendants: Clips plays clips by name, Animator is a state machine of clips.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/clips/clip.h"
#include "engine/clips/pose.h"

struct PlayOptions {
    float from = 0;            // fraction of its length; start at 1 to play backwards
    std::optional<bool> loop;  // overrides the clip's setting
};

class ClipPlayer : public Component {
public:
    // Applies the first frame at once; time and events start in the next frame. Returns false, with an error in the
    // log, if there is no such clip.
    bool Play(std::string_view name, PlayOptions options = {});
    void Stop();    // leaves the nodes as they are
    void Finish();  // jumps to the end and fires the remaining events
    bool IsPlaying() const { return _playing; }
    bool HasEventsToCome() const;                         // always false for a looping clip
    const std::string& Current() const { return _name; }  // the current or last clip
    double Time() const { return _time; }                 // in seconds
    void Advance(double seconds);                         // steps it manually, firing events
    // Stops playback and applies the pose at a fraction of the clip's length.
    void Sample(std::string_view name, float at = 0);
    virtual Clip* Find(std::string_view name) const = 0;
    virtual std::vector<std::string> Names() const = 0;

    float speed = 1;  // 0 pauses; below 0 plays backwards, without events
    // Called with the clip's name after its events; for a looping clip, after each pass.
    Listeners<const std::string&> ended;

    void OnDisable() override { _playing = false; }

protected:
    virtual void OnClipEnd(double) {}  // takes the seconds since the clip ended

private:
    friend struct ClipStep;
    struct BoundTrack {  // a track and its target
        const Clip::Track* track;
        Ref<Node> node;
        Ref<Pose> pose;
        size_t key = size_t(-1);  // last applied key of an Active or Picture track
    };
    struct BoundClip {
        const Clip* clip;
        std::vector<BoundTrack> tracks;
    };
    const Clip* FindOrLog(std::string_view name) const;
    void Bind(const Clip& clip);
    void Show(double time);
    void Show(BoundTrack& track, double time);
    void RestorePose();
    bool CallEvents(const Clip& clip, double until);  // false if an event stopped or replaced the clip

    std::vector<BoundClip> _bound;
    size_t _current = 0;  // in _bound
    std::string _name;
    double _time = 0, _called = 0;  // events up to `_called` have fired
    int64_t _frame = -1;            // in which it began
    int _generation = 0;            // incremented by each Play and Stop
    bool _playing = false, _loop = false, _listed = false;
};

class Clips final : public ClipPlayer {
public:
    struct Fields {
        std::string play;  // played at each activation
        ClipNames names;
    } fields;

    using ClipPlayer::Play;
    bool Play() { return Play(fields.play); }
    Clip* Find(std::string_view name) const override;
    std::vector<std::string> Names() const override;
    void Add(std::string name, Clip* clip) { fields.names.Add(std::move(name), clip); }
    void OnEnable() override;
};

class Animator final : public ClipPlayer {
public:
    struct Fields {
        ClipNames states;
        std::string start;                        // played at each activation
        std::map<std::string, std::string> next;  // transitions; a state without one holds its last frame
    } fields;

    // Setting a flag plays the state of that name; clearing it returns to `start`.
    void SetFlag(const std::string& name, bool set);
    Clip* Find(std::string_view name) const override { return fields.states.Find(name); }
    std::vector<std::string> Names() const override { return fields.states.Names(); }
    void OnEnable() override;

private:
    void OnClipEnd(double over) override;
    std::vector<std::string> _flags;
};
