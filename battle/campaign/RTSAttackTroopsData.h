#pragma once
// What earlier fights have left of a hero's troop.

#include <cstdint>
#include <vector>

struct RTSAttackTroopData {
    int32_t id = 0;  // soldiers count from 1
    bool Death = false;
    float curHp = 1;  // a part of its life
};

struct RTSAttackTroopsData {
    RTSAttackTroopData HeroData;
    std::vector<RTSAttackTroopData> SoldierDatas;
};
