#include "city/troops/ArmyModel.h"

#include "app/localization/Lang.h"
#include "config/types/BuildingType.h"

namespace {

struct Class {
    ArmyType type;
    ArmyRtsType unit;
    EnumBuildingType barracks;
};
constexpr Class classes[] = {{ArmyType::ARM_INFANTRY, ArmyRtsType::INFANTRY, EnumBuildingType::BARRACK1},
                             {ArmyType::ARM_CAVALRY, ArmyRtsType::CAVALRY, EnumBuildingType::BARRACK2},
                             {ArmyType::ARM_ARCHER, ArmyRtsType::ARCHER, EnumBuildingType::BARRACK3},
                             {ArmyType::ARM_BATTERING, ArmyRtsType::BATTERING, EnumBuildingType::BARRACK4}};

const Class* ClassOf(ArmyType type) {
    for (const Class& each : classes)
        if (each.type == type) return &each;
    return nullptr;
}

}  // namespace

ArmyModel::ArmyModel(Ptr<const ArmsConfigLine> row)
    : Id(std::to_string(row->Id)),
      ArmsConfig(row),
      Level(row->Level),
      Speed(row->Speed),
      Power(row->Power),
      Upkeep(static_cast<float>(row->Upkeep)) {
    const auto type = static_cast<::ArmyType>(row->Arm);
    isArmy = ClassOf(type) != nullptr;
    if (isArmy || type == ArmyType::ARM_TURRET) ArmyType = type;
}

void ArmyModel::ParseFrom(const SFSObject& data) {
    data.Read("free", Free).Read("upkeep", Upkeep).Read("march", March).Read("load", Load);
    data.Read("wood", Wood).Read("food", Food).Read("iron", Iron).Read("stone", Stone).Read("time", Time);
    data.Read("heal_res", HealRes).Read("heal_time", HealTime);
}

std::string ArmyModel::GetName() const { return Lang::GetString(ArmsConfig->Name); }

ArmyRtsType ArmyModel::GetRtsType(::ArmyType armyType) {
    const Class* found = ClassOf(armyType);
    return found ? found->unit : ArmyRtsType::None;
}

ArmyType ArmySpec::ArmyTypeByBuildingType(EnumBuildingType buildingType) {
    for (const Class& each : classes)
        if (each.barracks == buildingType) return each.type;
    return ArmyType::ARM_INFANTRY;
}

void ClassifiedArmyDatas::AddArmyModel(const Ref<ArmyModel>& model) {
    if (model->Free.Value() < 1) return;
    if (model->ArmyType == ArmyType::ARM_TURRET) fortDatas.push_back(model);
    if (const Class* found = ClassOf(model->ArmyType)) (*this)[found - classes].push_back(model);
}
