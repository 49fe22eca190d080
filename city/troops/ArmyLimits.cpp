// How many troops he can train and keep, what they cost, and which kinds are unlocked.
#include <cmath>

#include "app/localization/Lang.h"
#include "city/buildings/BuildingModel.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/operations/PanelSources.h"
#include "city/troops/TroopClass.h"
#include "config/types/ResourceType.h"
#include "effects/BuffParams.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"

namespace {

// None if there is no wall, or if the para isn't a number.
std::optional<int32_t> WallPara(std::string BuildingModel::* para) {
    const Ptr<BuildingModel> wall = City().getMaxLvBuildByType(EnumBuildingType::WALL);
    return wall ? ParseNumber<int32_t>((*wall).*para) : std::nullopt;
}

// Scaling keeps the fraction of a reduced price. The formulas use 32 bits, which limits the scale.
int64_t CountPayableWith(EnumWorldResourceType resource, const ArmyModel& model) {
    // A price of 3 that effects lower by 10% is 2.7. Scaled by 1000000 it goes in as 3000000 and
    // comes out as 2700000, so a stock of 27 pays for 10 soldiers; a price rounded to 3 would
    // allow only 9.
    const int32_t each = model.TrainCost(resource);
    // Half of INT32_MAX leaves room for effects that raise the price up to twofold. A price of
    // 5000 gets the scale 214748, and a price of 0 can't divide by zero.
    const int64_t scale = std::clamp(INT32_MAX / 2 / std::max(each, 1), 1, 1000000);
    const ArmyTrainResReduce_BuffParam param(resource);
    const int64_t scaledPrice = Panels::Effects().GetAttributeValue(
        ArmySpec::GetTrainResourceEffectKey(model.ArmyType, resource), each * scale, &param);
    if (scaledPrice <= 0) return INT32_MAX;  // it is free
    // The stock is capped first so that the product fits into 64 bits. The division rounds down: a
    // stock of 26 at 2.7 each pays for 9.
    return std::min(Panels::Stock(resource), INT64_MAX / scale) * scale / scaledPrice;
}

}  // namespace

// ---- capacities ----

int32_t ArmyController::GetMaxSoldierTrain(ArmyType armyType) const {
    return Panels::Effects().GetAttributeValue(ArmySpec::GetTrainLimitEffectKey(armyType), Tuning().BuildingBase.K2);
}

int32_t ArmyController::GetMaxFortTrain() const {
    const std::optional<int32_t> base = WallPara(&BuildingModel::Para3);
    if (!base) return 0;
    const int32_t perOrder = Panels::Effects().GetAttributeValue(AttributeType::DefenseFacilityBattleCapcity, *base);
    // With 500 per order, a capacity of 2000 and 1800 traps, the room that is left decides: 200.
    // With 2100 traps the difference is -100, which becomes 0.
    return std::max(std::min(perOrder, GetMaxFortCapacity() - GetTotalFortNum()), 0);
}

int32_t ArmyController::GetMaxFortCapacity() const {
    const std::optional<int32_t> base = WallPara(&BuildingModel::Para1);
    return base ? Panels::Effects().GetAttributeValue(AttributeType::WallTrapMaxCapacity, *base) : 0;
}

int32_t ArmyController::GetBasicWallTrapCapacityNumber() const { return WallPara(&BuildingModel::Para1).value_or(0); }

int32_t ArmyController::GetBasicTrainNumber() const {
    return City().SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, BuildingPara::BarrackTrainCount);
}

int32_t ArmyController::GetBasicCureNumber() const {
    return City().SumAllParaValueByBuildingType(EnumBuildingType::HOSPITAL, BuildingPara::HospitalCapacity);
}

int32_t ArmyController::GetAllHospitalMaxCureCapacity() const {
    HospitalMaxCureCapacity_BuffParam all;
    all.buildingType = EnumBuildingType::HOSPITAL;
    return Panels::Effects().GetAttributeValue(AttributeType::HospitalSoldierCapcity, GetBasicCureNumber(), &all);
}

// `buildingKey` must belong to a hospital: an unknown key gives 0, but the building's type isn't
// checked, and its Para1 is read as beds.
int32_t ArmyController::GetSingleHospitalMaxCureCapacity(int32_t buildingKey) const {
    const Ptr<BuildingModel> hospital = City().TryGetModelWithBuildingKey(buildingKey);
    if (!hospital) return 0;
    HospitalMaxCureCapacity_BuffParam one;
    one.buildingKey = buildingKey;
    one.isSingleBuild = true;
    const int32_t beds = NumberOrZero(hospital->Para1);
    return Panels::Effects().GetAttributeValue(AttributeType::HospitalSoldierCapcity, beds, &one);
}

// ---- costs ----

int32_t ArmyController::getResourceTrainMax(const ArmyModel& model) const {
    // The count starts at INT32_MAX and can only fall, so the cast at the end loses nothing, and a
    // resource that is free sets no limit.
    int64_t maxCount = INT32_MAX;
    for (EnumWorldResourceType resource : Panels::BasicResources)
        maxCount = std::min(maxCount, CountPayableWith(resource, model));
    // Testing ItemCount also protects the division. 50 items at 3 for each soldier allow 16.
    if (model.ItemId != 0 && model.ItemCount > 0)
        maxCount = std::min<int64_t>(maxCount, Bag().GetItemCount(model.ItemId) / model.ItemCount);
    return static_cast<int32_t>(maxCount);
}

// The key comes from the row's Arm, as the model's ArmyType stays at its default for defences
// other than turrets.
int32_t ArmyController::GetTrainTime(int32_t seconds, const ArmyModel& model) const {
    return Panels::Effects().GetAttributeValue(ArmySpec::GetTrainTimeEffectKey(model.ArmsConfig->Arm), seconds);
}

int64_t ArmyController::GetTotalUpKeep() const {
    // Each class has its own upkeep effect, so the food is first added up by class. Troops in a
    // queue aren't counted, and kinds without a class are skipped.
    std::array<float, 4> foodByClass{};
    for (const auto& [id, model] : mTroops)
        if (const TroopClass* kind = TroopClass::Of(model->ArmyType))
            foodByClass.at(kind->Index()) += float(model->Free.Value() + model->March) * model->Upkeep;
    float total = 0;
    for (const TroopClass& kind : TroopClass::All())
        total += Panels::Effects().GetAttributeValue(kind.Upkeep, foodByClass.at(kind.Index()));
    // Rounded up once, after the sum: classes that eat 10.25 and 5.5 make 16, while rounding each
    // would make 17.
    return Truncate64(std::ceil(total));
}

// ---- speeds ----

int32_t ArmyController::GetMaxSpeed() const {
    int32_t fastest = 0;
    for (const auto& [id, model] : mTroops)
        if (model->isArmy) fastest = std::max(fastest, model->Speed);
    return fastest;
}

float ArmyController::GetMinMarchSpeedForAllTroops() const {
    int32_t slowest = 0;
    // Here 0 means "none yet" and gives way to the next kind: speeds of 0, 12 and 8 end at 8. A
    // later kind with a speed of 0 fails the second condition, so defences that can't move don't
    // spoil the result.
    for (const auto& [id, model] : mTroops)
        if (slowest == 0 || (model->Speed > 0 && model->Speed < slowest)) slowest = model->Speed;
    return float(slowest);
}

float ArmyController::GetMinMarchSpeed(const OrderedMap<std::string, int32_t>& armyIds) const {
    // The counts play no part below, so even a count of 0 lets its kind slow the march. This
    // fallback leaves out the effects that the loop adds.
    if (armyIds.IsEmpty()) return GetMinMarchSpeedForAllTroops();
    float slowest = 0;
    for (const auto& [id, count] : armyIds) {
        const Ptr<ArmyModel> model = GetArmyModelById(id);
        if (!model) continue;
        const TroopClass* kind = TroopClass::Of(model->ArmyType);
        const float bonus = kind ? Panels::Effects().SumAllGameEffect(kind->MarchSpeed).FloatValue() : 0;
        // The bonus is in percent: a speed of 10 with a bonus of 20 gives 12. It is added before
        // comparing, since it can lift a slower class above another.
        const float speed = float(model->Speed) * (bonus / 100 + 1);
        if (slowest == 0 || speed < slowest) slowest = speed;
    }
    return slowest;
}

// ---- locks ----

// Christmas troops have a lock of their own, even if they extend others.
bool ArmyController::IsArmyLock(Ptr<ArmyModel> model) const {
    // A kind that extends another is unlocked together with it: from here on `model` is that other
    // kind, whose building and level decide. Only one step is taken; the other's own Extend_Id
    // isn't followed.
    if (model && model->ArmsConfig->Extend_Id > 0 && !model->ArmsConfig->IsChristmasArmy())
        model = GetArmyModelById(std::to_string(model->ArmsConfig->Extend_Id));
    if (!model) return true;
    // These kinds depend on an effect alone, so their building isn't looked at.
    if (TroopClass::By(&TroopClass::Level11Id, model->ArmsConfig->Id)) return !IsLevel11Unlock(model->Id);
    const Ptr<BuildingModel> building = City().getMaxLvBuildByType(model->BelongsToBuild);
    return !building || building->Level < model->UnlockLevel;
}

bool ArmyController::IsLevel11Unlock(const std::string& armyId) const {
    const TroopClass* kind = TroopClass::By(&TroopClass::Level11Id, NumberOrZero(armyId));
    if (!kind) return false;
    const EffectValue unlock = GameEffects().GetEffectValue(kind->Level11Unlock);
    return unlock.LongValue > 0 || unlock.FloatValue() > 0;
}

// 0: they need none. In our tables that is so for all, as the Command Centre's levels unlock only buildings.
int32_t ArmyController::GetMainCityunLockLevel(const std::string& armyId) {
    const auto main = BuildingConfig::GetDataById(static_cast<int32_t>(EnumBuildingType::MAIN));
    if (!main) return 0;
    // An entry such as "12,107000" gives 12 for the id 107000. The first fitting entry wins; if
    // its level isn't a number, the search goes on.
    for (std::string_view entry : main->Unlock_Item) {
        const std::vector<std::string_view> parts = Split(entry, ',');
        if (parts.size() < 2 || entry.find(armyId) == entry.npos) continue;
        if (const auto level = ParseNumber<int32_t>(parts[0])) return *level;
    }
    return 0;
}

// It doesn't ask whether the kind is locked: each path returns a reason, so it makes sense only
// for kinds that are.
ArmyModelUnlockInfo ArmyController::GetArmyModelUnlockTip(const ArmyModel& model) const {
    using enum ArmyModelUnlockType;
    using namespace BuildingConstDefines;
    if (const int32_t level = GetMainCityunLockLevel(model.Id); BaseLevel() < level)
        return {Base, Lang::GetString("qn_unlock_text8", level)};  // "Needs Command Centre level {0}."
    // Such a value is a mark and not a building's level. It has to be caught before the
    // calculation below, which would turn it into a stage.
    if (model.UnlockLevel >= BuildingConfigLine::ArmyUnlockByScienceLv)
        return {Science, Lang::GetString("science_armytrain_unlock_des", "")};  // nothing to add
    const auto building = BuildingConfig::GetDataById(static_cast<int32_t>(model.BelongsToBuild));
    const std::string name = building && !building->Name.empty() ? Lang::GetString(building->Name) : "";
    if (model.UnlockLevel <= ExpandBaseLv)
        return {OtherBuild, Lang::GetString(102119, name, model.UnlockLevel)};  // "Needs {0} level {1}."
    // Only full steps above the base count. If the base were 30 and the step 5, both 40 and 42
    // would be stage 2.
    const int32_t stage = (model.UnlockLevel - ExpandBaseLv) / ExpandReconstructionLv;
    return {OtherBuild, Lang::GetString("102119_1", name, stage)};  // "Needs {0} at reconstruction stage {1}."
}
