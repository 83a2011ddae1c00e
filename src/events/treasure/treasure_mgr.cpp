#include "events/treasure/treasure_mgr.h"

#include "assets/sound_base.h"
#include "core/device.h"
#include "engine/assets/assets.h"
#include "engine/clips/tween.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "foundation/data_manager.h"

namespace {

const Registered<TreasureMgr> TreasureMgrClass("TreasureMgr");
const Operation<TreasureMgr> JumpAniEventFinish("JumpAniEventFinish", &TreasureMgr::JumpAniEventFinish);

}  // namespace

void TreasureMgr::OnCreate() {
    if (!Device::ISLow()) return;
    for (const char* light : {"LightLoop", "FX_UI_CoinSparks"}) node->Find(light)->SetOn(false);
}

void TreasureMgr::OnEnable() {
    Instance = this;
    ShowBox();
}

void TreasureMgr::ShowBox() {
    HideCurGift();
    _curGift = Assets::Make("TreasureBox_" + DataManager::Get<GiftBagModule>().BoxKind(), _aniBox);
}

void TreasureMgr::HideCurGift() {
    if (_curGift) _curGift->Destroy();
}

Routine TreasureMgr::SwicthGiftShow() {
    co_await Seconds(0.2);
    _isStanding = false;
    _gateAni->Play("Ani_GardenGate_ChangeBox");
    ShowBox();
    SoundBase::Play("build_box_fly");
    co_await Until([this] { return _isStanding; });
}

void TreasureMgr::ScaleBox(float scale) {
    if (_curGift) Scale(_curGift, scale, 0.15).Ease(Ease::OutBack);
}
