/*
 * Fills a formation with its first heroes, plane and soldiers, either by suggestion or from a
 * saved team. IFormationContextInitializer::For picks one initializer by the flags of the march
 * parameters, and that one writes straight into the FormationContext. The heroes and the plane
 * have to come before the soldiers, because the cap depends on them and a saved selection that is
 * going to march is cut to it. On the way the initializers also note in FormationArmyStatus how
 * the selection came about.
 */
#include "city/troops/formations/FormationInitializers.h"

#include "activities/battles/worldarena/WorldArenaFormation.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "net/NetSystem.h"

namespace {

// Used when no saved team applies. It keeps no state: the heroes come from the device's record or
// the usable ones, and the plane and the soldiers from their own controllers.
class MapTargetFormationInitializer : public IFormationContextInitializer {
public:
    // Selects the heroes last sent to such a target, or the most suitable ones.
    void InitHeroes(FormationContext& context) override {
        context.HeroList.Clear();
        if (const Ptr<BaseTileModel> target = context.MarchParam->DstTileModel)
            context.HeroList.Refill(HeroMarchLocalFormation::GetHeroFormationList(*target));
        if (!context.HeroList.IsEmpty()) {
            // Remembered heroes are taken as they are and not filled up: with four slots and one
            // remembered hero, one is selected.
            context.FormationArmyStatus = EnumFormationArmyStatusType::HaveNotClickFormationButUseLast;
            return;
        }
        // Takes them in the order of the list until the slots are full, and no hero Id twice.
        for (const Ref<HeroCardInfo>& hero : context.HeroBehaviorMarchDataProvider->GetUsableHeroList())
            if (context.HeroList.Count() < context.MaxHeroSlots && !context.IsExistHero(hero->Id))
                context.HeroList.Add(hero);
    }

    void InitAirPlane(FormationContext& context) override {
        const Ref<AirplaneInfo> chosen = Formations::Planes().GetMarchAirplane();
        // A null result is set as well, so that no earlier plane stays selected; only the report
        // is left out.
        context.AirplaneInfo.SetValue(chosen);
        if (chosen) Report(*chosen);
    }

    void InitArmies(FormationContext& context) override { Formations::Troop().UpdateArmyList(context); }

private:
    // For the server's log: which plane was suggested, and what there was to choose from.
    static void Report(const AirplaneInfo& chosen) {
        std::string states;
        for (const Ref<AirplaneInfo>& plane : Formations::Planes().GetAirplanes())
            states += Format("{0}-{1};", plane->Id, EnumText(plane->SyncInfo.StateMarch.Value()));
        AirforcePlayerPrefsControl& prefs = Systems().Airforce()->mAirforcePlayerPrefsControl;
        Systems().Net()->SendClientDebugCommand(
            {{"InitAirPlane", std::to_string(chosen.Id)},
             {"HasSetDefaultAirplane", prefs.HasSetDefaultAirplane ? "True" : "False"},
             {"DefaultAirplane", prefs.AirplaneChooseId.Value()},
             {"DetailInfo", states}});
    }
};

// If the team has no heroes, it is filled with the default ones, and keeps them.
Ref<IFormationContextInitializer> TeamInitializer(Ptr<SavedMarchFormationInfo> team,
                                                  void (SavedMarchFormationInfo::*fill)()) {
    // A null team is passed on unfilled. SavedFormationInitializer accepts it and leaves the
    // heroes and the plane alone.
    if (team && team->HeroList.empty()) ((*team).*fill)();
    return Make<SavedFormationInitializer>(team);
}

}  // namespace

Ref<IFormationContextInitializer> IFormationContextInitializer::For(const MarchParams& param) {
    using Team = SavedMarchFormationInfo;
    const TroopController& troop = Formations::Troop();
    // The first flag that is set wins. The saved teams are opened here without the march mode, so
    // busy heroes stay in them and the cap doesn't cut their soldiers.
    if (param.IsLadderMarch) return Make<SavedFormationInitializer>(troop.LadderFormationInfo);
    if (param.IsPeakBattle) return TeamInitializer(troop.PeakBattleFormationInfo, &Team::InitPeakBattleDefuntFormation);
    if (param.IsSinglePVP) return TeamInitializer(troop.SinglePVPFormationInfo, &Team::InitSinglePVPDefuntFormation);
    if (param.IsWorldArenaBattle)
        return Make<WorldArena::WorldArenaBattleFormationInitializer>(troop.WorldArenaFormationInfo);
    if (param.IsWorldArenaView)
        return Make<WorldArena::WorldArenaViewFormationInitializer>(troop.WorldArenaFormationInfo);
    if (param.IsSmileBattle) return TeamInitializer(troop.SmileFormationInfo, &Team::InitPeakBattleDefuntFormation);
    // Index 0 stands for the automatic selection, not a saved formation, so it goes on to the
    // suggestion below.
    if (param.IsEditFormation && param.FormationIndex > 0)
        return Make<SavedFormationInitializer>(troop.TryGetSavedFormation(param.FormationIndex));
    return Make<MapTargetFormationInitializer>();
}

void SavedFormationInitializer::InitHeroes(FormationContext& context) {
    if (!mFormation) return;
    context.HeroList.Clear();
    // Heroes that aren't found are skipped, and for a march also the busy ones: of four saved
    // heroes with one away, three are selected.
    for (const std::string& uuid : mFormation->HeroList)
        if (const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid); hero && (hero->IsIdle() || !mIsForMarch))
            context.HeroList.Add(hero);
}

void SavedFormationInitializer::InitAirPlane(FormationContext& context) {
    if (!mFormation) return;
    const Ref<AirplaneInfo> plane = Formations::Planes().GetAirplaneInfo(static_cast<int32_t>(mFormation->Plane));
    // If no plane is found, null is set, which removes one chosen before.
    if (!plane || plane->IsIdle() || !mIsForMarch) context.AirplaneInfo.SetValue(plane);
}

void SavedFormationInitializer::InitArmies(FormationContext& context) {
    using enum EnumFormationArmyStatusType;
    // Comes before the test for null, because ArmyList must offer the available kinds even without
    // a saved formation.
    const bool isComplete = SelectSavedArmies(context);
    if (!mFormation) return;
    // Nothing saved could be selected, so the usual selection takes its place.
    if (context.TotalSoldierCount() == 0) {
        context.FormationArmyStatus = DoesNotSaveArmy;
        Formations::Troop().UpdateArmyList(context);
    } else if (!isComplete) {
        context.FormationArmyStatus = ActualCountLessThanSaved;
    } else {
        context.FormationArmyStatus = mIsForMarch ? UseFormationAndSuccess : HaveNotClickFormation;
    }
    // Has to be last: if it cuts the soldiers, its status replaces the one set above.
    if (mIsForMarch) RepairArmyCountWithMaxSoldierCount(context);
}

bool SavedFormationInitializer::SelectSavedArmies(FormationContext& context) const {
    const auto saved = mFormation ? mFormation->TroopCountMap : OrderedMap<std::string, int32_t>();
    int32_t total = 0;
    size_t completeKinds = 0;
    context.ArmyList.clear();
    // ArmyList gets only kinds that are at home and may go to the target. A saved kind that is
    // left out here isn't counted as complete, so the result becomes false.
    for (const auto& [id, army] : OwnTroops().ArmyData()) {
        if (!army->isArmy || army->Free.Value() <= 0 ||
            !TroopController::CheckDistinationCanTroopArmyType(context.MarchParam->DstTileModel, army->ArmyType))
            continue;
        // Free is above 0 here, as std::clamp needs. With 300 at home, 500 saved gives 300 and is
        // incomplete; 200 saved gives 200 and is complete.
        const int32_t count = std::clamp(saved.Get(id), 0, army->Free.Value());
        context.ArmyList.push_back(Make<FormationArmyData>(army, count));
        total += count;
        if (saved.Has(id) && count >= saved.Get(id)) ++completeKinds;
    }
    context.CurrentTotalSoldierCount.SetValue(total);
    context.SortArmyList();
    return completeKinds == saved.Count();
}

void SavedFormationInitializer::RepairArmyCountWithMaxSoldierCount(FormationContext& context) {
    // Reads the property, so the cap must have been refreshed after the heroes and the plane were
    // set.
    const int32_t cap = std::max(context.MaxTotalSoldierCountWithBuff.Value(), 0);
    if (context.TotalSoldierCount() <= cap) return;
    // Soldiers at the front of the sorted list are kept first. With a cap of 1000, counts of 600,
    // 500 and 200 become 600, 400 and 0.
    int32_t room = cap;
    for (const Ref<FormationArmyData>& entry : context.ArmyList) {
        entry->CurrentCount = std::min(entry->CurrentCount, room);
        room -= entry->CurrentCount;
    }
    // The total was above the cap, so the loop has used up all the room and the new sum is exactly
    // the cap.
    context.CurrentTotalSoldierCount.SetValue(cap);
    context.FormationArmyStatus = EnumFormationArmyStatusType::TotalLeadershipNotEnough;
}
