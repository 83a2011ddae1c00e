// Skill energy per colour, gained from removed balls. A full colour can arm its skill.
#pragma once
#include <array>
#include <cstddef>

#include "board/pieces/ball_types.h"

class ColorEnergy {
public:
    static constexpr int GetFullEnergy() { return 160; }
    void AddEnergy(EColorType color, int value);
    void EnergyToFill(EColorType color);  // also dispatches ColorEnergyChange
    int GetEnergy(EColorType color) const { return _energy[size_t(color)]; }
    bool IsEnergyFull(EColorType color) const { return GetEnergy(color) >= GetFullEnergy(); }
    bool UseEnergy(EColorType color);  // empties it; false when it never had any
    void DispatchEnergyUpdate() const;

protected:
    void ClearEnergy() { *this = {}; }

private:
    std::array<int, 5> _energy{};
    std::array<bool, 5> _known{};
};
