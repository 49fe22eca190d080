/*
 * Holds the table that tells the four classes of soldiers apart, and answers questions about a
 * troop type or barracks from it. Each function of ArmySpec looks for the matching row and reads
 * one column. When no row matches, it falls back to a fixed answer, mostly that of the infantry,
 * so callers get a usable value for traps and unknown types too.
 */
#include "city/troops/TroopClass.h"

#include "app/localization/Lang.h"

// The order of the rows matters: Index() is a row's distance from the first, and the icon names
// are built from it. The table is static, so pointers into it stay valid while the program runs.
// The span has a fixed extent of 4, so a table of another length doesn't compile.
std::span<const TroopClass, 4> TroopClass::All() {
    using A = AttributeType;
    using E = GameEffect;
    // clang-format off
    // In the tables, 762300 is the research of commandos, and 762200 that of helicopters.
    static constexpr TroopClass classes[] = {
        {ArmyType::ARM_INFANTRY, ArmyRtsType::INFANTRY, EnumBuildingType::BARRACK1, EnumQueueType::SOLDIER,
         "arms_vehicle", "spary_again19", 107010, 762100,  // "Iron Fist"
         E::UNLOCK_ARMY_FOOT_11, E::FOOT_ARMY_MARCH_SPEED,
         A::FootArmyTrainTime, A::FootArmyTrainLimit, A::FootArmyFoodCost, A::FootArmyLoad,
         {A::TRAINING_INF_WOOD_REDUCE, A::TRAINING_INF_STONE_REDUCE, A::TRAINING_INF_IRON_REDUCE, A::TRAINING_INF_FOOD_REDUCE},
         SkillAddType::Type_GetMoreInf},
        {ArmyType::ARM_CAVALRY, ArmyRtsType::CAVALRY, EnumBuildingType::BARRACK2, EnumQueueType::RIDE_SOLDIER,
         "arms_commando", "spary_again20", 107110, 762300,  // "Silent Blade"
         E::UNLOCK_ARMY_RIDE_11, E::RIDE_ARMY_MARCH_SPEED,
         A::RideArmyTrainTime, A::RideArmyTrainLimit, A::RideArmyFoodCost, A::RideArmyLoad,
         {A::TRAINING_CAV_WOOD_REDUCE, A::TRAINING_CAV_STONE_REDUCE, A::TRAINING_CAV_IRON_REDUCE, A::TRAINING_CAV_FOOD_REDUCE},
         SkillAddType::Type_GetMoreCav},
        {ArmyType::ARM_ARCHER, ArmyRtsType::ARCHER, EnumBuildingType::BARRACK3, EnumQueueType::BOW_SOLDIER,
         "arms_special_forces", "spary_again21", 107210, 762200,  // "Eagle Eye"
         E::UNLOCK_ARMY_BOW_11, E::BOW_ARMY_MARCH_SPEED,
         A::BowArmyTrainTime, A::BowArmyTrainLimit, A::BowArmyFoodCost, A::BowArmyLoad,
         {A::TRAINING_ARC_WOOD_REDUCE, A::TRAINING_ARC_STONE_REDUCE, A::TRAINING_ARC_IRON_REDUCE, A::TRAINING_ARC_FOOD_REDUCE},
         SkillAddType::Type_GetMoreArc},
        {ArmyType::ARM_BATTERING, ArmyRtsType::BATTERING, EnumBuildingType::BARRACK4, EnumQueueType::CAR_SOLDIER,
         "arms_artillery", "spary_again22", 107310, 762400,  // "Rolling Thunder"
         E::UNLOCK_ARMY_CAR_11, E::CAR_ARMY_MARCH_SPEED,
         A::CarArmyTrainTime, A::CarArmyTrainLimit, A::CarArmyFoodCost, A::CarArmyLoad,
         {A::TRAINING_CAT_WOOD_REDUCE, A::TRAINING_CAT_STONE_REDUCE, A::TRAINING_CAT_IRON_REDUCE, A::TRAINING_CAT_FOOD_REDUCE},
         SkillAddType::Type_GetMoreCat},
    };
    // clang-format on
    return classes;
}

ArmyType ArmySpec::ArmyTypeByBuildingType(EnumBuildingType buildingType) {
    const TroopClass* found = TroopClass::Of(buildingType);
    return found ? found->Type : ArmyType::ARM_INFANTRY;
}

std::string ArmySpec::GetTroopIcon(ArmyType armyType, bool isOff) {
    const TroopClass* found = TroopClass::Of(armyType);
    // Icons count from 1: the cavalry has index 1 and gets "icon_troopType2_on". A type without a
    // row gets the first icon, and that one is off whatever isOff says.
    return Format("icon_troopType{0}_{1}", found ? found->Index() + 1 : 1, isOff || !found ? "off" : "on");
}

std::string ArmySpec::GetTroopName(ArmyType armyType) {
    const TroopClass* found = TroopClass::Of(armyType);
    return Lang::GetString(found ? found->NameKey : "160647");  // "Traps"
}

AttributeType ArmySpec::GetTrainResourceEffectKey(ArmyType armyType, EnumWorldResourceType resource) {
    const TroopClass* found = TroopClass::Of(armyType);
    const auto index = static_cast<size_t>(resource);
    // The resource's number is the position in TrainCost, so 2 for the cavalry gives
    // TRAINING_CAV_IRON_REDUCE. A negative number turns into a huge size_t and fails the test as
    // well.
    if (found && index < found->TrainCost.size()) return found->TrainCost[index];
    return armyType == ArmyType::ARM_TURRET ? AttributeType::TrapTrainCost : AttributeType::FootArmyTrainCost;
}

AttributeType ArmySpec::GetTrainTimeEffectKey(int32_t arm) {
    // The number comes unchecked; one that fits neither a row nor the turrets ends at the
    // infantry's key.
    const auto type = static_cast<ArmyType>(arm);
    if (const TroopClass* found = TroopClass::Of(type)) return found->TrainTime;
    return type == ArmyType::ARM_TURRET ? AttributeType::TrapTrainTime : AttributeType::FootArmyTrainTime;
}

AttributeType ArmySpec::GetTrainLimitEffectKey(ArmyType armyType) {
    const TroopClass* found = TroopClass::Of(armyType);
    return found ? found->TrainLimit : AttributeType::FootArmyTrainLimit;
}
