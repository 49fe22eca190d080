// The totals of a formation: its cap, load, time, power and stamina.

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "effects/status/BuffSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "net/NetSystem.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"

namespace {
// Fixed figures for the tutorial. They replace the calculated cap and march time on the screen, so
// no hero, plane or effect changes them.
constexpr int32_t guideSoldierCap = 10, guideMarchSeconds = 3;
}

// ---- the cap ----

MarchSoldierCount_BuffParam FormationContext::GenMarchSoldierBuffParam() const {
    // GetMaxSoldierCount and both debug functions for the cap take their input from here, so a new
    // input added here reaches the figure and its explanation alike.
    MarchSoldierCount_BuffParam param;
    param.Factor = 1;
    param.HeroList = HeroList.Items();
    param.Plane = AirplaneInfo.Value();
    param.BuildingBaseK5 = Tuning().BuildingBase.K5;
    param.MarchType = MarchParam->MarchMethod;
    // The leadership is worked out from the list in `param`, so HeroList has to be set before
    // this.
    param.HeroLeader = HeroBehaviorMarchDataProvider->GetAllHeroLeadShip(param.HeroList);
    return param;
}

int32_t FormationContext::GetMaxSoldierCount() const {
    const MarchSoldierCount_BuffParam param = GenMarchSoldierBuffParam();
    // The training field gives the base value; K5, the heroes, the plane and the march method
    // reach the effects through `param`.
    const int32_t cap = Panels::Effects().GetAttributeValue(AttributeType::WorldMarchMaxSoldier,
                                                            TroopController::GetMarchValueByTrainField(), &param);
    // A MaxSoldier of 0 or less means that the march sets no limit of its own. With a cap of 5000,
    // a MaxSoldier of 3000 gives 3000, and 0 gives 5000.
    return MarchParam->MaxSoldier > 0 ? std::min(cap, MarchParam->MaxSoldier) : cap;
}

void FormationContext::RefreshMaxSoldierCount() {
    // The basic value leaves out the heroes, the plane and the march's own limit. The tutorial's
    // cap goes only into the property: GetMaxSoldierCount, and with it IsSoldierTotalCountValid,
    // still uses the calculated one.
    MaxTotalSoldierBasicValue.SetValue(TroopController::GetMarchValueByTrainField() + Tuning().BuildingBase.K5);
    MaxTotalSoldierCountWithBuff.SetValue(Formations::IsTaughtGathering() ? guideSoldierCap : GetMaxSoldierCount());
}

// ---- the load ----

// Always notifies, even if the target is no field: the march screen then also shows CalculateLoadWithBuff anew.
void FormationContext::CalculateValidCanLoadResource() {
    if (!MarchParam->TargetIsResourceTile) return CanLoadResourceWithBuff.SetValueAndForceNotify(0);
    const auto weight = static_cast<float>(Formations::WeightOf(MarchParam->TargetResourceType));
    // Counted in units of load, not of the resource: with a weight of 4, a field with 100 left
    // holds 400. The sums below are divided by the weight again.
    float left = weight * static_cast<float>(MarchParam->LeftResouceNumber);  // in the field
    float withBuff = 0, basic = 0;
    for (const Ref<FormationArmyData>& entry : ArmyList) {
        // The kinds load in the order of ArmyList, and those after the field is empty add nothing.
        if (left <= 0) break;
        if (entry->CurrentCount <= 0) continue;
        const float loadOfOne = Formations::Troop().GetLoadWithBuff(*entry->Model, 1, *this);
        // Also keeps the division below from dividing by zero.
        if (loadOfOne <= 0) continue;
        // Only as many soldiers load as are needed. With 400 left, 30 for each soldier and 50
        // soldiers, ceil(13.3) = 14 carry; they could take 420, so `loaded` is limited to 400,
        // which is 100 of a resource with weight 4.
        const float carriers = std::min(std::ceil(left / loadOfOne), static_cast<float>(entry->CurrentCount));
        const float loaded = std::min(loadOfOne * carriers, left);
        withBuff += loaded / weight;
        // The same carriers with their plain load: if Load is 20, those 14 take 280, which is 70
        // of the resource.
        basic += std::min(carriers * static_cast<float>(entry->Model->Load), left) / weight;
        left -= loaded;
    }
    // Truncated only after adding up, so that fractions from several kinds can still make a whole
    // unit. The basic value is set first, so whoever is notified by the second property finds both
    // up to date.
    CanLoadResourceBasicValue.SetValue(Truncate32(basic));
    CanLoadResourceWithBuff.SetValueAndForceNotify(Truncate32(withBuff));
}

// What the soldiers could carry, however little the field still holds;
// CalculateValidCanLoadResource stops at what is left.
int32_t FormationContext::CalculateLoadWithBuff() const {
    float load = 0;
    for (const Ref<FormationArmyData>& entry : ArmyList)
        if (entry->CurrentCount > 0)
            load += Formations::Troop().GetLoadWithBuff(*entry->Model, entry->CurrentCount, *this);
    // This divides whole numbers: a load of 1000.9 and a weight of 3 give 333.
    return Truncate32(load) /
           (MarchParam->TargetIsResourceTile ? Formations::WeightOf(MarchParam->TargetResourceType) : 1);
}

// ---- time, power and stamina ----

MarchTimeFunctionParam FormationContext::GenMarchTimeParam() const {
    MarchTimeFunctionParam param;
    param.TroopsList = GetBuffParamSelectedTroops();
    param.HeroList = HeroList.Items();
    param.Plane = AirplaneInfo.Value();
    // For other targets, or if the lord isn't found, LightScience keeps its initial value.
    if (const Ptr<CityTileModel> city = Cast<CityTileModel>(MarchParam->DstTileModel))
        if (const auto lord = Systems().WorldMap()->PlayerController().GetPlayerByName(city->PlayerName))
            param.LightScience = lord->LightScience;  // lengthens the shortest marches to him
    return param;
}

void FormationContext::CalculateMarchTime() {
    // Without a journey both times stay as they were; they aren't set to 0.
    if (MarchParam->IsEditFormation || !MarchParam->DstTileModel) return;
    int32_t basic = 0, time = 0;
    // With no soldiers selected, both times become 0.
    if (TotalSoldierCount() > 0) {
        const WorldMapMarchController& marches = Formations::Marches();
        const RapidVector2Int home = Systems().WorldMap()->GetHomePosition();
        const MarchTimeFunctionParam param = GenMarchTimeParam();
        // The basic time gets the soldiers but not the heroes, the plane or the lord's
        // LightScience.
        basic = marches.GetMatchTimeOriginal(home, MarchParam->DstTileModel, MarchParam->MarchMethod, param.TroopsList);
        // The order matters: the toy soldiers' fixed time comes before the tutorial's, and the
        // effects count only if neither applies.
        if (User().IsToySoldierHq())
            time = ToySoldiers().MarchTime;
        else if (Systems().Guide()->IsMarchingInGuide())
            time = guideMarchSeconds;
        else
            time = marches.GetMarchTime(home, MarchParam->DstTileModel, MarchParam->MarchMethod, param);
    }
    MarchTimeBasicValue.SetValue(basic);
    MarchTimeWithBuff.SetValue(time);
}

void FormationContext::CalculatePower() {
    // Added up in 64 bits, the soldiers' products included. 1000 soldiers with a power of 2.7 add
    // 2000, not 2700.
    int64_t power = 0;
    for (const Ref<HeroCardInfo>& hero : HeroList) power += hero->Power;
    if (const Ptr<::AirplaneInfo> plane = AirplaneInfo.Value()) power += plane->SyncInfo.AirplanePower.Value();
    // Each soldier's power is truncated.
    for (const Ref<FormationArmyData>& entry : ArmyList) power += entry->CurrentCount * Truncate64(entry->Model->Power);
    CurrentPower.SetValue(power);
}

void FormationContext::CalculateStamina() {
    const Ref<BaseTileModel>& target = MarchParam->DstTileModel;
    // The test for the target also keeps a null one from reaching the stamina calculation below.
    const bool isFree = !target || MarchParam->IsEditFormation || MarchParam->IsEventTeam();
    if (isFree) return CurrentStamina.SetValue(0);
    CurrentStamina.SetValue(
        WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(*Systems().WorldMap(), target, HeroList.Items()));
}

// ---- where the figures come from ----

void FormationContext::MaxSoldierCountBuffDebugLog() const {
    const MarchSoldierCount_BuffParam param = GenMarchSoldierBuffParam();
    // This switch is static and so shared with other calculations. It is on for this one sum and
    // then gets its earlier value back, which may already have been true.
    const bool wasShown = std::exchange(BuffComputationSystem::IsShowBuffResource, true);
    const EffectValue sum = Panels::Effects().SumAllEffect(AttributeType::WorldMarchMaxSoldier, &param);
    BuffComputationSystem::IsShowBuffResource = wasShown;

    OrderedMap<std::string, std::string> report;
    for (const EffectSource& source : sum.GetEffectSource()) {
        const std::string name = source.GetSourceDesc();
        // A source has a field for fractions and one for whole numbers; the sum covers either.
        const double value = source.DoubleValue + static_cast<double>(source.LongValue);
        if (name.empty() || value <= EffectValue::SLG_MIN_FLT_VALUE) continue;
        const bool isPercent =
            source.CalculType == CalculationType::Multiply || source.CalculType == CalculationType::Devided;
        // The number in the key is the count of entries so far, so skipped sources leave no gaps:
        // MaxSoldier0, MaxSoldier1 and so on. A percentage of 12.5 is written as 12.50%, while
        // other values lose their fraction.
        report.Set(Format("MaxSoldier{0}", report.Count()),
                   Format("{0}: CalculType:{1}, Value:{2};", name, EnumText(source.CalculType),
                          isPercent ? Format("{0:F2}%", value) : std::to_string(Truncate64(value))));
    }
    Systems().Net()->SendClientDebugCommand(report);
}

void FormationContext::DebugShowMaxSoldierCountBuffSource() const {
    // The same input as for the real cap, but the view knows nothing of MarchParam->MaxSoldier,
    // which is applied after the effects.
    const MarchSoldierCount_BuffParam param = GenMarchSoldierBuffParam();
    Systems().Buff()->ShowDebugBuffViewDetail(AttributeType::WorldMarchMaxSoldier, &param);
}

void FormationContext::DebugShowResLoadBuffSource() const {
    MarchTroopLoadParam param;
    param.Plane = AirplaneInfo.Value();
    Systems().Buff()->ShowDebugBuffViewDetail(AttributeType::FootArmyLoad, &param);
}

void FormationContext::DebugShowMarchTimeBuffSource() const {
    // Starts from the same input as CalculateMarchTime, without the fixed times for toy soldiers
    // and the tutorial.
    const WorldMarchViewTime_BuffParam param =
        Formations::Marches().GetMarchTimeParam(Systems().WorldMap()->GetHomePosition(), MarchParam->DstTileModel,
                                                MarchParam->MarchMethod, GenMarchTimeParam());
    Systems().Buff()->ShowDebugBuffViewDetail(AttributeType::HeroMarchViewTime, &param);
}
