#include "board/rules/color_energy.h"

#include <algorithm>

#include "core/event_bus.h"

void ColorEnergy::AddEnergy(EColorType color, int value) {
    if (color == EColorType::None) return;
    _known[size_t(color)] = true;
    if (!IsEnergyFull(color)) _energy[size_t(color)] = std::min(GetEnergy(color) + value, GetFullEnergy());
}

void ColorEnergy::EnergyToFill(EColorType color) {
    AddEnergy(color, GetFullEnergy());
    DispatchEnergyUpdate();
}

bool ColorEnergy::UseEnergy(EColorType color) {
    _energy[size_t(color)] = 0;
    return _known[size_t(color)];
}

void ColorEnergy::DispatchEnergyUpdate() const {
    EnumEvent::Dispatch(EventDefine::ColorEnergyChange);
}
