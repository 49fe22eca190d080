#pragma once
// The bonuses of "Winter Privilege", in per cent. They are 0 unless he has bought it and the event is open. Heroes and
// equipment on its lists get twice as much.

#include <cstdint>

namespace Christmas2020PrivilegeSpec {

bool IsInHeroList(int32_t specId);
// Of a hero. It hastens marches; in their fights, which are the server's, ours leaves these skills out. On guard posts
// it counts, unless TowerDefence_HideHeroSwitch is on.
float CalculateSkillExtraValue(int32_t specId);
float CalculateEquipExtraValue(int32_t equipId);  // of a plane's piece

}  // namespace Christmas2020PrivilegeSpec
