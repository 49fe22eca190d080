/*
 * Builds the state of one kind of troops in two steps: the constructor copies the fixed values of
 * the config row, then ParseFrom lays the server's numbers over them and works out the sort keys
 * from both. What depends on the class of the troops is looked up in TroopClass, whose index also
 * picks the list in ClassifiedArmyDatas. Whether a kind is locked is left to OwnTroops, and the
 * model only remembers the answer.
 */
#include "city/troops/ArmyModel.h"

#include "app/localization/Lang.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopClass.h"
#include "config/types/ResourceType.h"
#include "engine/text/Parse.h"

ArmyModel::ArmyModel(Ptr<const ArmsConfigLine> row)
    : Id(std::to_string(row->Id)),
      ArmsConfig(row),
      Level(row->Level),
      Speed(row->Speed),
      Power(row->Power),
      Upkeep(static_cast<float>(row->Upkeep)) {
    const auto type = static_cast<::ArmyType>(row->Arm);
    isArmy = TroopClass::Of(type) != nullptr;
    // Other defences keep the default ArmyType, so `isArmy` and not the type tells them from
    // soldiers.
    if (isArmy || type == ArmyType::ARM_TURRET) ArmyType = type;
}

void ArmyModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Read("march", March).Read("free", Free);
    data.Take("train", TrainingCount).Take("upgrade", UpgradingCount);  // if they are missing, his orders' counts stay
    data.Read("upkeep", Upkeep).Read("load", Load).Read("attack", Attack).Read("defen", Defen).Read("health", Health);
    data.Read("wood", Wood).Read("food", Food).Read("iron", Iron).Read("stone", Stone).Read("time", Time);
    data.Read("heal_res", HealRes).Read("heal_time", HealTime).Read("heal_silver", healSilver);
    const std::string item = data.EnsureGetUtfString("item");
    // "200;3" means 3 pieces of item 200 for each soldier. A text with fewer than two parts leaves
    // both fields as they were.
    if (const std::vector<std::string_view> parts = Split(item, ';'); parts.size() >= 2) {
        ItemId = NumberOrZero(parts[0]);
        ItemCount = NumberOrZero(parts[1]);
    }
    // The keys need Load from above, so they come last. For level 7 and a class value of 3 this
    // one is 700300: the level decides first, then the class.
    DisplaySortValue = Level * 100000 + GetFixedDisplaySortValue() * 100;
    // With the same numbers and a cost value of 10 this is 71003; an elite kind with 9 gets 70903
    // and sorts below it.
    AttackSortValue = Level * 10000 + GetCostSortValue() * 100 + GetFixedDisplaySortValue();
    // Load outweighs the rest, which is 111004 for level 11 infantry at the usual cost value. It
    // takes 64 bits because a Load above 2147 would overflow 32.
    LoadSortValue = Load * int64_t{1000000} + AttackSortValue;
}

int32_t ArmyModel::TrainCost(EnumWorldResourceType resource) const {
    switch (resource) {
        case EnumWorldResourceType::Wood: return Wood;
        case EnumWorldResourceType::Food: return Food;
        case EnumWorldResourceType::Iron: return Iron;
        case EnumWorldResourceType::Stone: return Stone;
        default: return 0;
    }
}

int64_t ArmyModel::GatherResGuideSortValue() const {
    return ArmsConfig->Id == ArmyConsts::GATHER_RES_GUIDE_SUGGEST_ARMY_ID ? INT64_MAX : LoadSortValue;
}

int32_t ArmyModel::GetFixedDisplaySortValue() const {
    const TroopClass* found = TroopClass::Of(ArmyType);
    return found ? 4 - found->Index() : 0;
}

int32_t ArmyModel::GetCostSortValue() const {
    // Each of the two properties takes 1 off, so the result is 10, 9 or 8. A linkage kind isn't
    // counted as elite here.
    const bool isElite = ArmsConfig && ArmsConfig->IsSpec11Army() && !ArmsConfig->IsLinkageArmy();
    return 10 - isElite - IsSpecialTrainArmy();
}

bool ArmyModel::IsLock() const { return mIsLocked = mIsLocked && OwnTroops().IsArmyLock(Id); }

std::string ArmyModel::GetName() const { return Lang::GetString(ArmsConfig->Name); }

std::string ArmyModel::ToString() const {
    return Format("{0}ID:{1}, free:{2}, march:{3}, trainingCount:{4}, upgradeCount:{5}",
                  ArmsConfig ? GetName() + " " : "", Id, Free.Value(), March, TrainingCount, UpgradingCount);
}

ArmyRtsType ArmyModel::GetRtsType(::ArmyType armyType) {
    const TroopClass* found = TroopClass::Of(armyType);
    return found ? found->Unit : ArmyRtsType::None;
}

ArmyType ArmyModel::GetArmyType(EnumWorldMapArmyType type) {
    // SENG gives index 4, and a value of 0 wraps round to a huge index. Both fall outside the
    // classes and end at the first one.
    const size_t index = static_cast<size_t>(type) - 1;
    return TroopClass::All()[index < TroopClass::All().size() ? index : 0].Type;
}

void ClassifiedArmyDatas::AddArmyModel(const Ref<ArmyModel>& model) {
    if (model->Free.Value() < 1) return;
    if (model->ArmyType == ArmyType::ARM_TURRET) fortDatas.push_back(model);
    if (const TroopClass* found = TroopClass::Of(model->ArmyType)) (*this)[found->Index()].push_back(model);
}

void ClassifiedArmyDatas::ReOrderDatas() {
    // This walks over the four classes only, so `fortDatas` keeps its order.
    for (RefList<ArmyModel>& each : *this) std::reverse(each.begin(), each.end());
}

size_t ClassifiedArmyDatas::MaxLength() const {
    size_t longest = 0;
    for (const RefList<ArmyModel>& each : *this) longest = std::max(longest, each.size());
    return longest;
}
