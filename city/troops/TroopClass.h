#pragma once
// The differences between the four classes of soldiers, with a row for each class.

#include <span>

#include "city/queues/QueueModel.h"
#include "city/troops/ArmyModel.h"
#include "config/types/BuildingType.h"
#include "effects/BuffComputationSystem.h"

struct TroopClass {
    ArmyType Type;
    ArmyRtsType Unit;
    EnumBuildingType Barracks;
    EnumQueueType Queue;
    const char *NameKey, *ReformKey;     // texts; the second names the class once it is reformed
    int32_t Level11Id, Level11Research;  // the kind of level 11, and the research that unlocks it
    GameEffect Level11Unlock, MarchSpeed;
    AttributeType TrainTime, TrainLimit, Upkeep, Load;
    std::array<AttributeType, 4> TrainCost;  // by resource: wood, stone, iron, food
    SkillAddType MoreTrained;                // from heroes on guard

    static std::span<const TroopClass, 4> All();
    int32_t Index() const { return static_cast<int32_t>(this - All().data()); }

    // Null for defences and other buildings.
    static const TroopClass* Of(ArmyType type) { return By(&TroopClass::Type, type); }
    static const TroopClass* Of(EnumBuildingType barracks) { return By(&TroopClass::Barracks, barracks); }
    template <class T>
    static const TroopClass* By(T TroopClass::* column, T value) {
        for (const TroopClass& each : All())
            if (each.*column == value) return &each;
        return nullptr;
    }
};

namespace ArmySpec {
AttributeType GetTrainResourceEffectKey(ArmyType armyType, EnumWorldResourceType resource);
AttributeType GetTrainTimeEffectKey(int32_t arm);
AttributeType GetTrainLimitEffectKey(ArmyType armyType);
}  // namespace ArmySpec
