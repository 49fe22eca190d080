#pragma once
// The survivors of a hero's troop after earlier fights.

#include <cstdint>
#include <vector>

struct RTSAttackTroopData {
    int32_t id = 0;      // soldiers count from 1
    bool Death = false;  // decides who fights; the server is told only curHp
    float curHp = 1;     // the remaining part of its health
};

struct RTSAttackTroopsData {
    RTSAttackTroopData HeroData;
    std::vector<RTSAttackTroopData> SoldierDatas;
};
