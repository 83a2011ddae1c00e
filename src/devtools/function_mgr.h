// What developers switch on in the GM panel. It holds for the following runs, too.
#pragma once
#include "engine/platform/settings.h"

struct DeveloperSwitch {
    const char* key;
    bool initial;
    bool IsOn() const { return StoredSettings().Int(key, initial) != 0; }
    void Set(bool on) const { StoredSettings().Set(key, int(on)); }
};

namespace FunctionMgr {

constexpr DeveloperSwitch SkillEnergy = {"skillEnergyName", false};  // levels begin with all colours full
constexpr DeveloperSwitch DropEnergy = {"_dropEnergyName", true};
constexpr DeveloperSwitch CollectBall = {"_collectActName", false};  // levels show what the collect event counts

}  // namespace FunctionMgr
