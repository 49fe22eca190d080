#pragma once
// The monster camp's event: its monster is hit with bullets, and a few times for nothing.

#include <vector>

#include "engine/core/Unbuilt.h"

class SFSObject;

enum class EnumMonsterCampMode : int32_t { Normal, Advanced };

struct MonsterCampModel {
    EnumMonsterCampMode Mode{};
    int32_t NeedBullet = 1, AdNeedBullet = 1;  // for one hit, by its mode
    int32_t CurFreeTimes = 0;

    void ParseFrom(const SFSObject& data) { Unbuilt(); }
};

namespace MonsterCampActivity {
inline std::vector<int32_t> BulletItems() { return Unbuilt(), std::vector<int32_t>(); }
}  // namespace MonsterCampActivity
