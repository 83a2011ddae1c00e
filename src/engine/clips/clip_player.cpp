/*
 * Plays clips on a node and its descendants. Play ties the clip's tracks to nodes, applies the
 * first frame and puts the player on a list that ClipStep goes through in each frame. Advance then
 * moves the time, shows the pose, fires the events, calls `ended` and lastly OnClipEnd, where an
 * Animator goes on to its next state. Any of these calls may start or stop a clip on the same
 * player, so callers note `_generation` beforehand and give up if it has changed.
 */
#include "engine/clips/clip_player.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/clips/skins.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"

namespace {

const Registered<Clips> ClipsClass("Clips");
const Registered<Animator> AnimatorClass("Animator");

// Lies before time 0, so that an event at exactly 0 still counts as not yet called.
constexpr double Never = -1;

// A player's `_listed` tells whether it is in here, so that a restart doesn't add it twice.
std::vector<Ref<ClipPlayer>> Playing;

}  // namespace

struct ClipStep {
    static void Run() {
        // Players added during the loop wait for the next frame. The loop goes by index, as adding
        // them may reallocate the list.
        const size_t count = Playing.size();
        for (size_t i = 0; i < count; i++) {  // events may start others
            ClipPlayer* player = Playing[i].Get();
            if (player && player->IsLive() && player->_frame != GameTime().frame) player->Advance(GameTime().delta);
        }
        // Removal waits until the loop is over, so that the indices hold. Clearing `_listed` lets
        // a later Play add the player again.
        std::erase_if(Playing, [](const Ref<ClipPlayer>& player) {
            if (player && player->_playing) return false;
            if (player) player->_listed = false;
            return true;
        });
    }
};

namespace {

const FrameStep ClipsInFrame(FramePhase::Clips, &ClipStep::Run);

}  // namespace

const Clip* ClipPlayer::FindOrLog(std::string_view name) const {
    const Clip* clip = Find(name);
    if (!clip) LogError("{} has no clip \"{}\"", node->Path(), name);
    return clip;
}

bool ClipPlayer::Play(std::string_view name, PlayOptions options) {
    const Clip* clip = FindOrLog(name);
    if (!clip) return false;
    const int generation = ++_generation;
    // Undoes what the old clip changed and the new one may not touch. This has to come before
    // Bind, which moves `_current` to the new clip.
    if (node->Get<Skins>()) RestorePose();
    Bind(*clip);
    _name = name;
    _time = options.from * clip->length;
    // Starting at 0.5 of a 2 second clip skips the events before 1 second, but one at exactly 1
    // still fires.
    _called = options.from > 0 ? _time - TimeEpsilon : Never;
    _loop = options.loop.value_or(clip->loop);
    _frame = GameTime().frame;
    _playing = true;
    if (!_listed) Playing.push_back(this);
    _listed = true;
    Show(_time);
    // Showing the first frame may switch on a node whose code plays another clip here. Then that
    // one stays, and false tells the caller that its own was replaced.
    return generation == _generation;
}

void ClipPlayer::Stop() {
    // Also ends an Advance or CallEvents that is still running further up the stack.
    _generation++;
    _playing = false;
}

bool ClipPlayer::HasEventsToCome() const {
    if (!_playing || _loop || speed <= 0) return false;
    const std::vector<Clip::Event>& events = _bound[_current].clip->events;
    // The events are sorted, so the last one decides.
    return !events.empty() && events.back().time > _called;
}

void ClipPlayer::Finish() {
    if (!_playing) return;
    _loop = false;
    _time = speed < 0 ? 0 : _bound[_current].clip->length;
    // A step of no time takes the normal way out: remaining events, `ended`, then OnClipEnd.
    Advance(0);
}

void ClipPlayer::Sample(std::string_view name, float at) {
    const Clip* clip = FindOrLog(name);
    if (!clip) return;
    Stop();
    Bind(*clip);
    Show(at * clip->length);
}

void ClipPlayer::Advance(double seconds) {
    if (!_playing) return;
    const Clip& clip = *_bound[_current].clip;
    const int generation = _generation;
    const bool back = speed < 0;
    _time += seconds * speed;
    int passes = 0;
    double over = 0;  // time past the end, carried into the next state
    // The tolerance keeps rounding errors from delaying the end by a frame.
    if (back ? _time <= TimeEpsilon : _time >= clip.length - TimeEpsilon) {
        passes = 1;
        if (_loop) {
            // For a length of 2, a time of 5 becomes 1 after two passes; backwards, -0.5 becomes
            // 1.5 after one. The clamp catches the slightly negative time that the tolerance can
            // leave.
            const double ends = std::floor((_time + (back ? -TimeEpsilon : TimeEpsilon)) / clip.length);
            _time = std::clamp(_time - ends * clip.length, 0., clip.length);
            passes = std::max(1, int(std::abs(ends)));
        } else {
            over = back ? 0 : std::max(0., _time - clip.length);
            _time = back ? 0 : clip.length;
            _playing = false;
        }
    }
    Show(_time);
    for (int i = 0; i < passes; i++) {
        // Each pass first fires what is left up to the end, so a long frame that spans several
        // passes skips no events.
        if (!back && !CallEvents(clip, clip.length)) return;
        // Passes a copy, because a listener may call Play, which overwrites `_name`.
        ended(std::string(_name));
        if (generation != _generation) return;
        _called = Never;
    }
    if (_playing) {
        if (!back) CallEvents(clip, _time);
    } else {
        // Comes last, since it may already have started another clip.
        OnClipEnd(over);
    }
}

bool ClipPlayer::CallEvents(const Clip& clip, double until) {
    until += TimeEpsilon;
    // Moves the mark before calling anything, so that a nested Advance doesn't fire the same
    // events again.
    const double after = std::exchange(_called, until);
    const Ref<ClipPlayer> self = this;
    const int generation = _generation;
    for (size_t i = 0; i < clip.events.size(); i++) {
        if (clip.events[i].time <= after || clip.events[i].time > until) continue;
        const Clip::Event event = clip.events[i];  // a copy: the call may add events
        CallOperation(*node, event.operation, event.text);
        // The operation may have destroyed this player, so `self` is tested before any member is
        // read.
        if (!self || generation != _generation) return false;
    }
    return true;
}

// Nodes are looked up once for each clip and kept for later plays; those not found are tried again
// at the next one. Resetting `key` makes Active and Picture tracks apply their first key anew.
void ClipPlayer::Bind(const Clip& clip) {
    const auto known = std::ranges::find(_bound, &clip, &BoundClip::clip);
    _current = size_t(known - _bound.begin());
    if (known == _bound.end()) {
        _bound.push_back({&clip, {}});
        for (const Clip::Track& track : clip.tracks) _bound.back().tracks.push_back({&track});
    }
    for (BoundTrack& track : _bound[_current].tracks) {
        track.key = size_t(-1);
        if (track.node) continue;
        track.node = track.track->node.empty() ? Ref<Node>(node) : node->Find(track.track->node);
        if (track.node) track.pose = Pose::Of(*track.node);
        for (const Picture& picture : track.track->pictures) picture.Prepare();
    }
}

void ClipPlayer::RestorePose() {
    if (_bound.empty()) return;
    for (const BoundTrack& track : _bound[_current].tracks) {
        if (track.node) track.pose->RestorePose();
    }
}

void ClipPlayer::Show(double time) {
    const int generation = _generation;
    std::vector<BoundTrack>& tracks = _bound[_current].tracks;
    // Switching a node on may play another clip.
    for (size_t i = 0; generation == _generation && i < tracks.size(); i++) {
        if (tracks[i].node) Show(tracks[i], time);
    }
}

void ClipPlayer::Show(BoundTrack& bound, double time) {
    const Clip::Track& track = *bound.track;
    if (track.what == Clip::What::Active || track.what == Clip::What::Picture) {
        const size_t key = track.KeyAt(time);
        if (std::exchange(bound.key, key) == key) return;  // only on a new key, so changes by code last until then
        if (track.what == Clip::What::Picture) return bound.pose->Show(track.pictures[key]);
        return bound.node->SetOn(track.keys[key].numbers[0] != 0);
    }
    const Clip::Numbers now = track.At(time);
    switch (track.what) {
        case Clip::What::X:
            return bound.pose->Add(Pose::X, now[0]);
        case Clip::What::Y:
            return bound.pose->Add(Pose::Y, now[0]);
        case Clip::What::Rotation:
            return bound.pose->Add(Pose::Rotation, now[0]);
        case Clip::What::Alpha:
            return bound.pose->Multiply(Pose::Alpha, now[0]);
        case Clip::What::Scale:
            bound.pose->Multiply(Pose::ScaleX, now[0]);
            return bound.pose->Multiply(Pose::ScaleY, now[1]);
        default:
            break;
    }
    // Fill and colour are absolute. They bypass the pose, so RestorePose doesn't bring them back.
    const Ref<PictureComponent> image = bound.node->Get<PictureComponent>();
    if (track.what == Clip::What::Fill) {
        if (image) image->fields.fill.amount = now[0];
        return;
    }
    const Color color = {now[0], now[1], now[2], now[3]};
    if (image) image->fields.color = color;
    if (const Ref<Text> text = bound.node->Get<Text>()) text->fields.color = color;
}

// --- Clips

Clip* Clips::Find(std::string_view name) const {
    Clip* clip = fields.names.Find(name);
    // Only the name in `play` may be missing from the list; it is then loaded as a file.
    return clip || name.empty() || name != fields.play ? clip : Clip::Find(name);
}

std::vector<std::string> Clips::Names() const {
    std::vector<std::string> names = fields.names.Names();
    if (!fields.play.empty() && !fields.names.Find(fields.play)) names.push_back(fields.play);
    return names;
}

void Clips::OnEnable() {
    if (!IsPlaying() && !fields.play.empty()) Play();
}

// --- Animator

void Animator::OnEnable() {
    if (!IsPlaying() && !fields.start.empty()) Play(fields.start);
}

void Animator::SetFlag(const std::string& name, bool set) {
    const auto known = std::ranges::find(_flags, name);
    // Setting a flag that is already set doesn't restart its clip.
    if (set == (known != _flags.end())) return;
    if (set) {
        _flags.push_back(name);
    } else {
        _flags.erase(known);
    }
    if (!Find(name)) return;
    if (set) {
        Play(name);
    } else if (!fields.start.empty()) {
        Play(fields.start);
    }
}

void Animator::OnClipEnd(double over) {
    const auto next = fields.next.find(Current());
    // Spends the leftover time in the next state, so a chain doesn't lag: a 1 second clip that
    // reached 1.25 starts its successor at 0.25. If that ends too, Advance leads back here.
    if (next != fields.next.end() && Play(next->second)) Advance(over);
}
