// The switches of the GM panel, kept in the stored settings.
#pragma once

namespace FunctionMgr {

bool GetSkillEnergy();  // levels begin with all colours full
void SetSkillEnergy(bool flag);
bool GetDropEnergy();
void SetDropEnergy(bool flag);
bool GetCollectBall();  // levels show what the collect event counts
void SetCollectBall(bool flag);

}  // namespace FunctionMgr
