#pragma once
// The bonuses of "Winter Privilege", in per cent. They are 0 unless he has bought it and the event is open. Heroes and
// equipment on its lists get twice as much.

#include <cstdint>

namespace Christmas2020PrivilegeSpec {

bool IsInHeroList(int32_t specId);
// What a hero's skills gain. They make his marches faster, and count on his guard post unless
// TowerDefence_HideHeroSwitch is on. The server fights for marches, and ours leaves this gain out.
float CalculateSkillExtraValue(int32_t specId);
float CalculateEquipExtraValue(int32_t equipId);  // what a plane's piece gains

}  // namespace Christmas2020PrivilegeSpec
