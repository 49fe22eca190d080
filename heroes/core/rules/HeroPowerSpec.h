#pragma once
// How strong a hero is: the power, and the attributes in real-time battles.

#include "config/types/ArmyType.h"
#include "engine/reactive/ReactiveProperty.h"

class HeroCardInfo;
class SFSObject;

// The server's numbers for CaluatorHeroPower; there is no K3 or K4.
struct HeroPowerConstant {
    int32_t K1 = 0, K6 = 0;
    float K2 = 0, K5 = 0;
    void ParseFrom(const SFSObject& data);
};

namespace HeroPowerSpec {
int32_t CaluatorHeroPower(const HeroCardInfo& hero);  // 0 until the server has told the constants
}

class HeroRTSAttr : public Counted {
public:
    HeroRTSAttr(int32_t rtsUnitId, ArmyType type, int32_t heroLevel);

    const int32_t RTSUnitId;
    const ArmyType ArmType;
    ReactiveProperty<float> DamagePerSecond, Blood, Speed, AttackRange;

    void OnHeroLevelChanaged(int32_t heroLevel);
};
