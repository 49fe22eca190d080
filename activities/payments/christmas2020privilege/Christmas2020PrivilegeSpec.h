#pragma once
// What the festival's privilege makes stronger, in per cent. Nothing unless he has bought it and the event is open; heroes
// and equipment on its lists gain twice as much.

#include <cstdint>

namespace Christmas2020PrivilegeSpec {

bool IsInHeroList(int32_t specId);
float CalculateSkillExtraValue(int32_t specId);   // of a hero
float CalculateEquipExtraValue(int32_t equipId);  // of a plane's piece

}  // namespace Christmas2020PrivilegeSpec
