#include "ui/widgets/top_energy_bar.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "ui/neighbours.h"

namespace {

const Registered<TopEnergyBar> TopEnergyBarClass("TopEnergyBar");

}  // namespace

TopEnergyBar::EnergyStatus TopEnergyBar::GetCurStatus() {
    UserModule& user = User();
    if (user.HasInfiniteEnergy()) return EnergyStatus::Infinite;
    return user.IsFull() ? EnergyStatus::Full : EnergyStatus::Recover;
}

void TopEnergyBar::Init() {
    _stopChangeStatus = false;
    ChangeStatus(GetCurStatus());
}

void TopEnergyBar::CloseChange() {
    _stopChangeStatus = true;
}

void TopEnergyBar::OnEnable() {
    SecClock::AddListener({this, &TopEnergyBar::OnClockUpdate});
    if (!_stopChangeStatus || _status == EnergyStatus::None) Init();  // lives may be flying to it as it slides in
}

void TopEnergyBar::OnStart() {
    if (const Ref<Button> button = node->Get<Button>()) button->onClick.Add({this, &TopEnergyBar::OnClickBar});
}

void TopEnergyBar::OnClickBar() {
    if (Cache.IsMainScene()) Neighbours::openLives();
}

void TopEnergyBar::OnFrame() {
    if (!_stopChangeStatus && GetCurStatus() != _status) ChangeStatus(GetCurStatus());
}

void TopEnergyBar::OnDisable() {
    SecClock::RemoveListener({this, &TopEnergyBar::OnClockUpdate});
}

void TopEnergyBar::ChangeStatus(EnergyStatus status) {
    _status = status;
    _infinite->SetOn(status == EnergyStatus::Infinite);
    _energyText->node->SetOn(status != EnergyStatus::Infinite);
    _fullText->SetOn(status == EnergyStatus::Full);
    _barText->node->SetOn(status != EnergyStatus::Full);
    OnClockUpdate();
}

void TopEnergyBar::OnClockUpdate() {
    if (_stopChangeStatus) return;
    UserModule& user = User();
    _energyText->SetText(std::to_string(user.GetEnergy()));
    const bool infinite = _status == EnergyStatus::Infinite;
    const std::string time = TimeUtil::SecStringFormat(infinite ? user.GetInfiniteTime() : user.GetRecoverTime());
    _barText->fields.size = time.size() > 7 ? 40 : 50;
    _barText->SetText(time);
}
