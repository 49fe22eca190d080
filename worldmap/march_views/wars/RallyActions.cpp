#include "worldmap/march_views/wars/RallyActions.h"

#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "alliance/core/AllianceManager.h"
#include "alliance/core/AllianceSystem.h"
#include "city/research/ScienceController.h"
#include "city/troops/formations/FormationContext.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/skills/HeroSkill.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/weather/WeatherTiles.h"

namespace RallyActions {
namespace {

using Rally = const MassMarchTeamModel&;

WorldMapSystem& World() { return *Systems().WorldMap(); }

using SkillTest = bool (*)(const HeroCardInfo&, const NormalSkill&);

RefList<NormalSkill> SkillsOf(const std::vector<std::string>& heroUuids, SkillTest matches) {
    RefList<NormalSkill> skills;
    for (const std::string& uuid : heroUuids) {
        const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(uuid);
        if (!hero || !hero->Skill) continue;
        std::ranges::copy_if(hero->Skill->GetNormalSkill(), std::back_inserter(skills),
                             [&](const Ref<NormalSkill>& skill) { return matches(*hero, *skill); });
    }
    return skills;
}

// Only the first skill that has uses left counts. Live tables may have such skills. Ours have none, and our game server
// counts only the uses of the research.
EarlyStart EarlyStartBy(const RefList<NormalSkill>& skills) {
    const auto usable =
        std::ranges::find_if(skills, [](const Ref<NormalSkill>& skill) { return skill->GetFreeSpeed() > 0; });
    return {!skills.empty(), usable == skills.end() ? 0 : (*usable)->GetFreeSpeed()};
}

EarlyStart EarlyStartByGuards() {
    const auto isSwiftOrders = [](const HeroCardInfo& hero, const NormalSkill& skill) {
        constexpr int32_t strategist = 2078, swiftOrders = 1295;
        return hero.Id == strategist && skill.Id == swiftOrders;
    };
    return EarlyStartBy(SkillsOf(
        Systems().Hero()->GuardEffectProvider.GetGuardHeroList(EnumHeroGuradArea::AREA_TECHNOLOGY), isSwiftOrders));
}

EarlyStart EarlyStartByMarchingHeroes(Rally rally) {
    const Ptr<MassMarchTeamMemberModel> player = PlayerIn(rally);
    if (!player || rally.TargetType != EnumTileType::LargeMonster) return {};
    std::vector<std::string> marching;
    for (const HeroesModel& hero : player->Heroes) marching.push_back(hero.Uuid);
    return EarlyStartBy(SkillsOf(marching, [](const HeroCardInfo&, const NormalSkill& skill) {
        return skill.Type == SkillAddType::Type_ActivityTeamImmediatelyGoAttack;
    }));
}

bool HasResearchedEarlyStarts() {
    const Ptr<ScienceModel> science =
        Systems().Science()->Controller().GetScienceModelByID(WorldMapAllianceWarViewController::Science_Quick_Attack);
    return science && NumberOrZero(science->Para2.substr(0, science->Para2.find('|'))) != 0;
}

// The server takes one member more than its table says.
bool IsOverfull(const RefList<MassMarchTeamMemberModel>& members) {
    const int32_t maxMembers = WorldMapAllianceWarViewController::GetAllianceTeamMemberMax();
    return maxMembers >= 1 && std::ssize(members) > maxMembers;
}

// He marches to the leader's city, where the members gather.
void ProcessJoinTeam(Rally rally) {
    const int32_t maxAtABoss = Tuning().BossMaxMember;
    if (rally.TargetType == EnumTileType::ActBoss && std::ssize(rally.MembersOfMySide()) >= maxAtABoss)
        return ToastOf("137464", maxAtABoss);  // "At most {0} players can rally against this boss."
    if (rally.CurrSoldiers >= rally.MaxSoldiers) return ToastOf("rally_troop_max");
    if (IsOverfull(rally.MembersOfMySide())) return ToastOf("164303");  // "The rally has no room for more members."

    Ref<BaseTileModel> tile = Make<CityTileModel>(World());
    if (rally.TargetType == EnumTileType::LargeMonster) {  // for which the screen shows his stamina
        const auto giant = Make<LargeMonsterTileModel>(World());
        giant->ParseFromMassModel(rally.BossId);
        tile = giant;
    }
    tile->LocationId = rally.AttackId;
    World().ShowHeroMarchUnionView(tile, rally.TeamId, rally.MaxSoldiers - rally.CurrSoldiers);
}

void JoinAtARaindrop(Rally rally, const Callback<>& onSent) {
    WorldMapMarchController& marches = World().MarchController();
    // The server tells those who rally at a raindrop as reinforcements.
    if (IsOverfull(rally.ReinforceList)) return ToastOf("164303");  // "The rally has no room for more members."
    if (marches.IsInRaindropRally()) return ToastOf("weather15");   // "You are already in a rally for a raindrop."

    const auto tile = Make<RaindropTileModel>(World());
    tile->LocationId = rally.AttackId;
    const Ref<MarchContext> march = Make<FormationContext>()->BuildContext(EnumMarchMethodType::MethodUnion);
    march->TeamID = rally.TeamId;
    marches.SendMarch(tile, march);
    onSent();
}

// Once an ally has joined the leader, and no other is still on the way. In the second of an arrival both are true.
bool CanStartEarly(Rally rally, int32_t now) {
    bool anyHasCome = false, anyIsComing = false;
    for (const Ref<MassMarchTeamMemberModel>& member : rally.Members) {
        anyHasCome |= !member->IsLeader && member->ArrivalTime <= now;
        anyIsComing |= !member->IsLeader && member->ArrivalTime >= now;
    }
    const bool isWeather =
        rally.TargetType == EnumTileType::WEATHER_STONE || rally.TargetType == EnumTileType::WEATHER_RAINDROP;
    return anyHasCome && !anyIsComing && !isWeather && rally.WaitTime >= now;
}

}  // namespace

Ptr<MassMarchTeamMemberModel> PlayerIn(Rally rally) {
    for (const Ref<MassMarchTeamMemberModel>& member : rally.MembersOfMySide())
        if (member->Uid == WorldMapSpec::GetPlayerOwnUid()) return member;
    return nullptr;
}

// ---- its leader ----

EarlyStart EarlyStartOf(Rally rally, int32_t now) {
    if (!CanStartEarly(rally, now)) return {};
    const EarlyStart guards = EarlyStartByGuards(), marchers = EarlyStartByMarchingHeroes(rally);
    const bool isResearched = HasResearchedEarlyStarts();
    int32_t count = guards.Count + marchers.Count;
    if (isResearched || count > 0) count += std::max(World().AllianceWarViewController().AssembleMarchNowNum, 0);
    return {isResearched || guards.IsOffered || marchers.IsOffered, count};
}

void StartEarly(Rally rally) {
    // "You can't send this rally off early now."
    if (EarlyStartOf(rally, TimeHelper::GetWorldTimestampInSec()).Count < 1) return ToastOf("162562");
    UIManager::BackToUIMain();
    WorldMapJumper().Goto();
    World().MassMarchController().SendAllianceTeamAttackCommand(rally.TeamId);  // last: the move ends waiting screens
}

void Dismiss(Rally rally) {
    const auto dismiss = [teamId = rally.TeamId] {
        UIManager::BackToUIMain();
        World().MassMarchController().SendAllianceTeamCancelCommand(teamId);
    };
    if (rally.TargetType != EnumTileType::ActBoss) return dismiss();
    UIManager::CreateConfirmAlert(Lang::GetString("137458"), {&World(), dismiss});  // "Dismiss the rally against..."
}

// ---- the leader's allies ----

void Join(const Ref<MassMarchTeamModel>& rally, const Callback<>& onSent) {
    if (rally->CrossServer != 0) return ToastOf("cross_server_alliance_war_err_tip");
    // "The rally has already set out."
    if (rally->WaitTime <= TimeHelper::GetWorldTimestampInSec()) return ToastOf("115219");
    const auto join = [rally] { ProcessJoinTeam(*rally); };
    switch (rally->TargetType) {
        case EnumTileType::LargeMonster: return join();
        case EnumTileType::NEWYEAR_WISH_MONSTER:
            // "You have no attacks on the beast left today."
            return NewYearWish::HasUsedUpAttacks() ? ToastOf("new_year_wish25") : join();
        case EnumTileType::WEATHER_RAINDROP: return JoinAtARaindrop(*rally, onSent);
        default:
            return World().DataRef().IsSelfInProtected() ? UIManager::CreateDestroyShieldTips({&World(), join})
                                                         : join();
    }
}

void Support(Rally rally) {
    if (const Ptr<MarchQueueEntry> march = World().MarchController().OwnMarchTo(rally.TargetId))
        return World().ShowMarchArmyInfoView(march);
    Systems().Alliance()->AllianceMgr.RequestReinforceCount(rally.TargetId);
}

void Recall(Rally rally) {
    if (const auto player = PlayerIn(rally)) World().MassMarchController().SendWorldMarchRetreatCommand(player->Uuid);
}

}  // namespace RallyActions
