#include "events/magic_hat/magic_girl_ctrl.h"

#include "engine/scene/registered.h"

namespace {

const Registered<MagicGirlCtrl> MagicGirlCtrlClass("MagicGirlCtrl");

}  // namespace

void MagicGirlCtrl::OnCreate() {
    _figure = node->Find(fields.role)->Get<Clips>();
    _figure->ended.Add({this, [this](const std::string& clip) {
                            if (clip == "Wave2") PlayIdleAni();
                        }});
}

void MagicGirlCtrl::PlayIdleAni() {
    _figure->Play("Idle");
}

void MagicGirlCtrl::PlayWave2Ani() {
    _magicTrailAni->Play("FX_UI_MGirl_MagicTrail");
    _figure->Play("Wave2");
}

void MagicGirlCtrl::PlayWaveFailAni() {
    _magicTrailAni->Play("FX_UI_MGirl_MagicTrailFail");
    _figure->Play("Wave_Fail");
}
