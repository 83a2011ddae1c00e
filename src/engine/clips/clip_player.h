// Plays clips on the nodes below its own: Clips by their names, Animator as states that follow each other.
#pragma once
#include <map>
#include <optional>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/clips/clip.h"
#include "engine/clips/pose.h"

struct PlayOptions {
    float from = 0;            // share of its length; 1 to play it backwards
    std::optional<bool> loop;  // else as the clip says
};

class ClipPlayer : public Component {
public:
    // From its first picture at once; time runs and events are called from the next frame on. False, with a line in the
    // log, where it has no such clip.
    bool Play(std::string_view name, PlayOptions options = {});
    void Stop();    // everything stays as it is
    void Finish();  // at its end at once, with all events that were still to come
    bool IsPlaying() const { return _playing; }
    bool HasEventsToCome() const;                         // of a clip that plays once
    const std::string& Current() const { return _name; }  // what plays, or played last
    double Time() const { return _time; }                 // of it, in seconds
    float Progress() const;                               // of it, 0 to 1
    void Advance(double seconds);                         // as if so much time had passed
    // Shows how things are at a share of the clip's length, without playing it.
    void Sample(std::string_view name, float at = 0);
    virtual Clip* Find(std::string_view name) const = 0;
    virtual std::vector<std::string> Names() const = 0;  // of all its clips

    float speed = 1;  // 0 holds it; below 0 it runs back, without events
    // With its name, after its events; of a clip that loops after each pass.
    Listeners<const std::string&> ended;

    void OnDisable() override { _playing = false; }

protected:
    virtual void OnClipEnd(double) {}  // so many seconds ago

private:
    friend struct ClipStep;
    struct BoundTrack {  // and what it moves
        const Clip::Track* track;
        Ref<Node> node;
        Ref<Pose> pose;
        size_t key = size_t(-1);  // shown, of those that only switch
    };
    struct BoundClip {
        const Clip* clip;
        std::vector<BoundTrack> tracks;
    };
    void Bind(const Clip& clip);
    void Show(double time);
    void Show(BoundTrack& track, double time);
    void Relax();
    bool CallEvents(const Clip& clip, double until);  // false: one of them stopped or replaced the clip

    std::vector<BoundClip> _bound;
    size_t _current = 0;  // in _bound
    std::string _name;
    double _time = 0, _called = 0;  // events up to here were called
    int64_t _frame = -1;            // in which it began
    int _run = 0;                   // goes up with each start and stop
    bool _playing = false, _loop = false, _listed = false;
};

class Clips final : public ClipPlayer {
public:
    struct Fields {
        std::string play;  // at each activation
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
        std::string start;                        // at each activation
        std::map<std::string, std::string> next;  // what follows a state; else its last frame stays
    } fields;

    // A state of this name holds while it is set; then `start` goes on.
    void SetFlag(const std::string& name, bool set);
    Clip* Find(std::string_view name) const override { return fields.states.Find(name); }
    std::vector<std::string> Names() const override { return fields.states.Names(); }
    void OnEnable() override;

private:
    void OnClipEnd(double over) override;
    std::vector<std::string> _flags;
};
