/*
 * Shows the box of the current tier in front of the gate and animates it. Once a box has been
 * opened, JumpGift starts the gate's clip and swaps in the next box; the clip's event then has
 * TreasureGift open that one too if it is due.
 */
#include "events/treasure/treasure_mgr.h"

#include "assets/sound_base.h"
#include "core/device.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_gift.h"

namespace {

const Registered<TreasureMgr> TreasureMgrClass("TreasureMgr");
const Operation<TreasureMgr> JumpAniEventFinish("JumpAniEventFinish", &TreasureMgr::JumpAniEventFinish);

constexpr float BoxScale = 0.75f, PressedScale = 0.65f;

}  // namespace

void TreasureMgr::OnCreate() {
    // Weak devices do without the light and the sparks.
    if (!Device::ISLow()) return;
    _light->SetOn(false);
    _sparks->SetOn(false);
}

void TreasureMgr::OnEnable() {
    Instance = this;
    // The level is set up before the box is made, as the box is chosen from the garden's state.
    Garden().InitGiftLevel();
    CreateTreasureBox();
}

void TreasureMgr::CreateTreasureBox() {
    HideCurGift();
    _curGift = Assets::Make("TreasureBox_" + Garden().BoxKind(), _aniBox);
}

void TreasureMgr::HideCurGift() {
    if (_curGift) _curGift->Destroy();
}

Routine TreasureMgr::JumpGift() {
    co_await Seconds(0.2);
    _gateAni->Play("Ani_GardenGate_ChangeBox");
    CreateTreasureBox();
    SoundBase::Play("build_box_fly");
}

void TreasureMgr::JumpAniEventFinish() {
    TreasureGift::Instance->JudgePopGift();
}

void TreasureMgr::GiftDownScale() {
    // There may be no box to scale while the popup is opening it.
    if (_curGift) Scale(_curGift, PressedScale, 0.15).Ease(Ease::OutBack);
}

void TreasureMgr::GiftUpScale() {
    if (_curGift) Scale(_curGift, BoxScale, 0.15).Ease(Ease::OutBack);
}

// Shrinks the box from 0.75 to 0.65 and back within 0.12 seconds.
void TreasureMgr::GiftShake() {
    if (!_curGift) return;
    Sequence(_curGift)
        .Append(Scale(_curGift, PressedScale, 0.05))
        .Append(Scale(_curGift, BoxScale, 0.07).Ease(Ease::InOutQuad));
}
