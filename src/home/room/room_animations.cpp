/*
 * Plays the clips that build a room's pieces, one at a time or as a whole replay. Both ways share
 * a pattern: switch on the masks and the build-only skin, wait in PlayClip until the room's clip
 * ends, then return to the normal look. A single build adds dust, a sound, the girl's glance and a
 * final bounce. Nodes can be destroyed during the wait, so they are tested again after it.
 */
#include "home/room/room_animations.h"

#include <algorithm>
#include <cmath>

#include "assets/animation_controller.h"
#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "home/room/room_girl.h"
#include "home/room/room_masks.h"
#include "home/room/room_res_info.h"

namespace {

// For rooms animated by an Animator, whose clip events call PlayNextOne.
class RoomAnimationMgr final : public Component {
public:
    struct Fields {
        std::vector<Ref<Node>> ObjList;
        int playIndex = 0;
    } fields;
    void OnStart() override { _animator->Play("ShowDiningTable"); }
    void PlayNextOne() {
        // Calls past the end of the list are ignored. A negative playIndex fails this test too,
        // because the cast turns it into a huge number.
        if (size_t(fields.playIndex) >= fields.ObjList.size()) return;
        if (const Ref<Node> next = fields.ObjList[size_t(fields.playIndex)]) next->Get<Clips>()->Play("ObjectScale");
    }

private:
    Part<Animator> _animator{this, ""};
};
const Registered<RoomAnimationMgr> RoomAnimationMgrClass("RoomAnimationMgr");
const Operation<RoomAnimationMgr> NextOne("PlayNextOne", &RoomAnimationMgr::PlayNextOne);

// The two groups are opposites: building shows the skin and hides the normal parts. Children
// without AreaNodeInfo stay as they are.
void ShowSkin(const Node& piece, bool isBuilding) {
    const Ref<AreaNodeInfo> info = piece.Get<AreaNodeInfo>();
    if (!info) return;
    info->SetSkinGoActive(isBuilding);
    info->SetNormalGoActive(!isBuilding);
}

// Undoes both switches that PlayReplay makes before its clip.
void ReplayEnd(Node& room) {
    if (const Ref<MaskReplayController> masks = room.Get<MaskReplayController>()) masks->ReplayTurnToNone();
    for (const Ref<Node>& piece : room.Children()) ShowSkin(*piece, false);
}

// Registers the clip on first use, starts it and waits until the player stops. The wait also ends
// when the player is destroyed with its room, so callers must test their nodes afterwards.
Routine PlayClip(Ref<Node> room, std::string name) {
    const Ref<Clips> player = room->Get<Clips>();
    if (!player) co_return;  // the piece just appears
    if (Clip* clip = Clip::Find(name); clip && !player->Find(name)) player->Add(name, clip);
    // The room must have an AnimationController here: PlayReplay tests for it, and RoomView::Build
    // does so before PlayBuild.
    room->Get<AnimationController>()->Play(name, {});  // logs a missing clip
    co_await Until([player] { return !player || !player->IsPlaying(); });
}

// Covers the picture with dust clouds that drift outwards and reveal it.
void Puff(const Node& picture) {
    constexpr float CloudSize = 300, AreaPerCloud = 30000, GoldenAngle = 2.4f, Time = 0.6f;
    constexpr int InFront = 45;  // draw order: over the furniture, behind the girl
    // A tall picture is mostly empty at the top, so the puff covers its lower part.
    const Size whole = picture.GetSize(), size = {whole.width, std::min(whole.height, whole.width * 1.1f)};
    // Lowering the middle by half of the height cut off keeps the bottom edge in place: a picture
    // 200 wide and 400 tall gets a puff 220 tall, centred 90 below the picture's own centre.
    const Point middle = picture.Position() - Point{0, (whole.height - size.height) / 2};
    // A puff of 600 by 400 gets 240000 / 30000 = 8 clouds; small ones still get 4.
    const int count = std::max(int(size.width * size.height / AreaPerCloud), 4);
    for (int i = 0; i < count; i++) {  // a sunflower's spiral fills an ellipse evenly
        // The square root keeps the clouds equally dense from the centre to the rim. With 8
        // clouds, reach runs from 0.095 to about 0.37 of the size.
        const float reach = 0.38f * std::sqrt((float(i) + 0.5f) / float(count)), angle = GoldenAngle * float(i);
        const Point offset = {size.width * reach * std::cos(angle), size.height * reach * std::sin(angle)};
        const Ref<Node> cloud = Node::Make("Puff", picture.Parent(), middle + offset);
        cloud->order = InFront;
        cloud->SetSize({CloudSize, CloudSize});
        cloud->SetRotation(float(LookRandom().Real(-40, 40)));
        cloud->SetScale(0.7f);
        const Ref<Sprite> sprite = cloud->Add<Sprite>();
        sprite->SetPicture("fx/smoke");
        sprite->fields.color = Rgb(i % 3 ? 0xfff6e6 : 0xffdfe0);
        Move(cloud, cloud->Position() + offset * 0.5f + Point{0, 30}, Time);
        // Outer clouds shrink more slowly, so the picture clears from the middle: at reach 0.1 it
        // takes 0.6 * 0.49 = 0.29 seconds, at 0.36 about 0.51. Each cloud destroys itself at the
        // end.
        Sequence(cloud)
            .Append(Scale(cloud, float(LookRandom().Real(0.85, 1.15)), Time / 5))
            .Append(Scale(cloud, 0, Time * (0.35 + 1.4 * reach)).Ease(Ease::InQuad))
            .Then([cloud] { cloud->Destroy(); });
    }
}

void Bounce(Ref<Node> picture) {
    // The last step returns to the scale read here, so a bounce has to start from rest; begun
    // during another, it would keep a squashed size.
    const Point rest = picture->Scale();
    Sequence(picture)
        .Append(Scale(picture, {rest.x * 1.08f, rest.y * 0.93f}, 0.09))
        .Append(Scale(picture, {rest.x * 0.96f, rest.y * 1.05f}, 0.12))
        .Append(Scale(picture, rest, 0.16).Ease(Ease::OutBack));
}

}  // namespace

Routine PlayBuild(Ref<Node> room, Ref<Node> piece) {
    const Ref<MaskInoutController> masks = piece->Get<MaskInoutController>();
    const Ref<Node> picture = piece->Find("Picture");
    const bool sweepsIn = bool(piece->Find("Sweep"));  // walls and floors
    const bool isFurniture = picture && !sweepsIn;
    // Masks and skin are set before the piece is activated, so that its finished look doesn't
    // flash up first.
    if (masks) masks->MaskTurnInOutSide();
    ShowSkin(*piece, true);
    piece->SetOn(true);
    if (isFurniture) Puff(*picture);
    SoundBase::Play(sweepsIn ? "build_sweep" : "build_place");
    if (const Ref<RoomGirl> girl = room->GetBelow<RoomGirl>()) girl->WatchBuild(picture ? *picture : *piece);
    co_await PlayClip(room, piece->Get<AreaNodeInfo>()->fields.clip);
    if (!piece) co_return;
    if (masks) masks->MaskTurnToNone();
    ShowSkin(*piece, false);
    if (isFurniture) Bounce(picture);
}

Routine PlayReplay(Ref<Node> room) {
    // Tested before anything is switched, so a room that can't play its replay keeps its finished
    // look.
    if (!room->Get<AnimationController>()) {
        LogHelp::LogError(LogLabel::System, "no main AnimationController {}", room->Get<RoomResInfo>()->fields.name);
        co_return;
    }
    if (const Ref<MaskReplayController> masks = room->Get<MaskReplayController>()) masks->ReplayTurnInOutSide();
    for (const Ref<Node>& piece : room->Children()) ShowSkin(*piece, true);
    co_await PlayClip(room, room->Get<RoomResInfo>()->fields.replay);
    if (room) ReplayEnd(*room);
}
