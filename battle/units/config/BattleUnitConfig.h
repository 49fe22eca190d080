#pragma once
// One unit of a battle's map, with its position and side.

#include <string>

#include "battle/units/BattleTypes.h"
#include "engine/core/Ref.h"

class JsonValue;

class BattleUnitConfig : public Counted {
public:
    EnumUnitForce UnitForce = EnumUnitForce::Attacker;
    std::string HeroUuid;            // of its commander; may be empty
    int32_t ConfigID = 0;            // its unit type
    int32_t ID = 0;                  // unique within the map
    int32_t EntityId = 0;            // in the editor
    int32_t PosX = 0, PosZ = 0;      // its cell
    float FPosX = 0, FPosZ = 0;      // where a commander deploys it
    int32_t Param1 = 0;              // its level
    int32_t Param2 = 0, Param3 = 0;  // by the kind of battle
    int32_t ServerId = -1;           // in its hero's group, where 0 is the hero; -1 without one
    float CurHp = 1;                 // the part of its life that earlier fights have left

    bool IsBoss() const { return ConfigID >= 1001 && ConfigID <= 1199; }
    void ParseFrom(const JsonValue& json);
    void ValidatePosition(int32_t mapSize);  // back into the map
};
