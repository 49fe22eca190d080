#pragma once
// The survivors of a hero's troop after earlier fights.

#include <cstdint>
#include <vector>

struct RTSAttackTroopData {
    int32_t id = 0;  // soldiers count from 1
    bool Death = false;
    float curHp = 1;  // the remaining part of its health
};

struct RTSAttackTroopsData {
    RTSAttackTroopData HeroData;
    std::vector<RTSAttackTroopData> SoldierDatas;
};
