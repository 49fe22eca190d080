/*
 * Supplies the march screen with what a team of the arena may use. The team in question is found
 * through the shared WorldArenaFormationInfo, which EditTeam sets before it opens the screen, and
 * heroes, planes and soldiers are weighed against the other teams in ArenaModel. If the event is
 * gone, heroes and planes count as not available.
 */
#include "activities/battles/worldarena/WorldArenaFormation.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/framework/ActivitySystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/formations/FormationContext.h"
#include "city/troops/formations/FormationSources.h"
#include "heroes/core/HeroListMgr.h"

namespace WorldArena {

namespace {

// None while the server doesn't list the event.
Ptr<WorldArenaModel> Arena() {
    const Ptr<ActivityWorldArena> activity = GetActivity<ActivityWorldArena>();
    return activity ? activity->ArenaModel.Raw() : nullptr;
}

int32_t EditedTeam() {
    const Ref<SavedMarchFormationInfo>& team = Formations::Troop().WorldArenaFormationInfo;
    return team ? team->Index : WorldArenaModel::NoTeam;
}

// A copy, so that the count for this team doesn't change the army it was made from.
Ref<ArmyModel> ArmyWithCount(const Ref<ArmyModel>& army, int32_t count) {
    const auto copy = Make<ArmyModel>(army->ArmsConfig);
    copy->UpdateCount(count);
    return copy;
}

}  // namespace

WorldArenaBattleFormationInitializer::WorldArenaBattleFormationInitializer(const Ref<SavedMarchFormationInfo>& team)
    : SavedFormationInitializer(team) {
    const Ptr<WorldArenaModel> arena = Arena();
    // Only a team without heroes is filled; one that he has set up stays as it is.
    if (!arena || !team || !team->HeroList.empty()) return;
    // While the game hides heroes, a team that he has set up has none either, but perhaps a plane.
    const EnumPlaneType plane = team->Plane == EnumPlaneType::None ? arena->GetFreePlane() : team->Plane;
    team->InitWorldArenaBattleDefuntFormation(arena->GetFreeHeroes(), plane);
}

void WorldArenaBattleFormationInitializer::InitArmies(FormationContext& context) {
    // The team's index is fixed now, but the arena is looked up at each call, as the event may
    // have gone by then. With 1000 soldiers free and 300 of them in other teams, 700 are offered.
    context.OfferArmy = [team = EditedTeam()](const Ref<ArmyModel>& army) {
        const Ptr<WorldArenaModel> arena = Arena();
        return ArmyWithCount(army, army->Free.Value() - (arena ? arena->GetArmyNumInOtherTeam(team, army->Id) : 0));
    };
    Formations::Troop().UpdateArmyList(context);
}

void WorldArenaViewFormationInitializer::InitArmies(FormationContext& context) {
    // The base class has to build the list first; the loop then only replaces the counts.
    SavedFormationInitializer::InitArmies(context);
    const Ptr<WorldArenaModel> arena = Arena();
    int32_t total = 0;
    for (Ref<FormationArmyData>& entry : context.ArmyList) {
        const int32_t count = arena ? arena->GetArmyNumInTeam(EditedTeam(), entry->Model->Id) : 0;
        // The count serves as both the size of the army and the number chosen, so the team appears
        // with exactly its own soldiers.
        entry = Make<FormationArmyData>(ArmyWithCount(entry->Model, count), count);
        total += count;
    }
    context.CurrentTotalSoldierCount.SetValue(total);
}

HeroCards HeroWorldArenaDataProvider::GetUsableHeroList() {
    const Ptr<WorldArenaModel> arena = Arena();
    HeroCards heroes = OwnHeroes().GetStrongestHeroes(INT32_MAX);
    std::erase_if(heroes, [&](const Ref<HeroCardInfo>& hero) {
        // Without an arena every hero is removed, and the list offered is empty.
        return !arena || arena->HasHeroInTeam(hero->UUID, EditedTeam());
    });
    return Offered(std::move(heroes));
}

bool IsPlaneFree(EnumPlaneType plane) {
    const Ptr<WorldArenaModel> arena = Arena();
    return arena && !arena->HasPlaneInTeam(plane, EditedTeam());
}

}  // namespace WorldArena
