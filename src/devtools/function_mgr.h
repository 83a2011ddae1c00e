// The on/off switches of the GM (developer) panel, kept in the stored settings.
#pragma once

namespace FunctionMgr {

bool GetSkillEnergy();  // levels start with all skills charged
void SetSkillEnergy(bool flag);
bool GetDropEnergy();  // has no effect
void SetDropEnergy(bool flag);
bool GetCollectBall();  // levels show the collect event's counters
void SetCollectBall(bool flag);

}  // namespace FunctionMgr
