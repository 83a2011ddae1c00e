#include "events/magic_hat/magic_girl_ctrl.h"

#include "core/log_help.h"
#include "engine/scene/registered.h"

namespace {

const Registered<MagicGirlCtrl> MagicGirlCtrlClass("MagicGirlCtrl");

}  // namespace

void MagicGirlCtrl::OnCreate() {
    _figure = node->Find(fields.role)->Get<Clips>();
    _figure->ended.Add({this, &MagicGirlCtrl::OnMoodComplete});
}

void MagicGirlCtrl::OnMoodComplete(const std::string& clip) {
    if (clip == "Wave2") PlayIdleAni();
}

void MagicGirlCtrl::PlayIdleAni() {
    LogHelp::LogDebug(LogLabel::MagicHat, "MagicGirlIdleAni");
    _figure->Play("Idle");
}

void MagicGirlCtrl::PlayWave2Ani() {
    LogHelp::LogDebug(LogLabel::MagicHat, "MagicGirlPlayWave2Ani");
    _magicTrailAni->Play("FX_UI_MGirl_MagicTrail");
    _figure->Play("Wave2");
}

void MagicGirlCtrl::PlayWaveFailAni() {
    LogHelp::LogDebug(LogLabel::MagicHat, "MagicGirlPlayWaveFailAni");
    _magicTrailAni->Play("FX_UI_MGirl_MagicTrailFail");
    _figure->Play("Wave_Fail");
}
