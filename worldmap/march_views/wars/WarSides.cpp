/*
 * Turns one war model into what its row shows: a named head for each side, and a count with a few
 * small heads for each team. Parties and Teams are the two entry points; both treat fights for a
 * territory apart, and otherwise choose by BattleType and then by the kind of target. Outside a
 * siege, the Attack types put the attacker's data on the left and the Defend types the defender's.
 * Nothing is stored here: the answers rest on the model, the time passed in and lookups in tables,
 * texts and the player's alliance.
 */
#include "worldmap/march_views/wars/WarSides.h"

#include "alliance/core/AllianceModel.h"
#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/march_views/watchtower/EnemyModel.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"

namespace WarSides {
namespace {

using enum MassMarchTeamModelBattleType;
using Members = RefList<MassMarchTeamMemberModel>;
using Tile = EnumTileType;

constexpr int32_t shortName = 13, longName = 16;  // letters; each case below has its own
constexpr int32_t HeadLimitNum = 3;               // how many of a team a row shows

int32_t CountOf(const Members& members) { return static_cast<int32_t>(members.size()); }
bool IsAgainstABuilding(War war) {
    return war.TargetType == Tile::AllianceArea || war.TargetType == Tile::AllianceWeapon;
}
bool IsAgainstAThrone(War war) { return war.TargetType == Tile::Throne || war.TargetType == Tile::SmallThrone; }

// ---- heads ----

WarHead Portrait(const std::string& uid, int32_t picVer, const std::string& pic = "") {
    // Without a sprite to fall back on, the head is made from the uid even if the version doesn't
    // call for a custom picture. The version is kept at 0 or more, so -1 without a sprite gives
    // {uid, 0}. A sprite head leaves PicVer unset, which tells it apart from a player's.
    if (WorldMapSpec::CheckUseCustomPic(picVer) || pic.empty()) return {uid, std::max(picVer, 0)};
    return {pic};
}

WarHead Portrait(const MassMarchTeamMemberModel& member) { return Portrait(member.Uid, member.PicVer, member.Pic); }
WarHead AttackersHead(War war) { return Portrait(war.AttackUid, war.AttackPicVer, war.AttackPic); }
WarHead TargetsPortrait(War war) { return Portrait(war.TargetUid, war.TargetPicVer, war.TargetPic); }
// The list may be empty, and front() would then be undefined, so such a war gets a head that
// stands for nobody.
WarHead FirstMembersHead(War war) { return war.Members.empty() ? WarHead{} : Portrait(*war.Members.front()); }

WarHead Icon(Tile type, int64_t locationId = 0, int32_t bossId = 0) {
    return {WorldMapSpec::GetTargetHeadIcon(type, locationId, bossId)};
}

// Falls back to the attacker's fields when there are no members, unlike FirstMembersHead. No
// sprite is passed in either case, so the result is a uid with a version.
WarHead LeadersHead(War war) {
    return war.Members.empty() ? Portrait(war.AttackUid, war.AttackPicVer)
                               : Portrait(war.Members.front()->Uid, war.Members.front()->PicVer);
}

WarHead SingleTargetsHead(War war) {
    return war.TargetType == Tile::SmallThrone ? WarHead{.Building = war.TargetType} : TargetsPortrait(war);
}

WarHead SingleAttackersHead(War war) {
    if (war.MarchType == EnumEnemyType::ENEMY_TYPE_TURKEY) {
        const std::string head = TurkeyHeadOf(war.AttackUid);
        return {head.empty() ? "turkey_2_icon" : head};  // that of the first wave for one that isn't known
    }
    // From one monster on, AttackUid is read as the id of a monster instead of a player's uid. If
    // the table has no such row, AttackPic is used directly as the sprite.
    if (war.MonsterCount < 1) return AttackersHead(war);
    const auto monster = MonsterConfig::GetDataById(NumberOrZero(war.AttackUid));
    return {monster ? std::string(monster->Icon_Monster) : war.AttackPic};
}

// ---- parties ----

std::string AttackersName(War war, int32_t letters) {
    return WorldMapSpec::GetFormattedPlayerName(war.AttackAAbbr, war.AttackName, letters);
}

std::string TargetsName(War war, int32_t letters) {
    return WorldMapSpec::GetFormattedPlayerName(war.TargetAAbbr, war.TargetName, letters);
}

std::string BuildingsName(War war, int32_t letters) {
    return WorldMapSpec::GetFormattedPlayerName(war.TerritoryModel.TerritoryAlAbbr, war.TerritoryModel.TerritoryName,
                                                letters);
}

std::string WholeName(War war, bool ofAttacker) {
    return ofAttacker ? WorldMapSpec::GetFormattedPlayerNameFlat(war.AttackAAbbr, war.AttackName)
                      : WorldMapSpec::GetFormattedPlayerNameFlat(war.TargetAAbbr, war.TargetName);
}

std::string OwnSidesName(War war) { return WholeName(war, war.MySideIsAttacker()); }

// Asks the model which side is the player's, so rallies of both directions can use it. Unlike
// OwnSidesName, it cuts the name to the short length.
std::string OtherSidesName(War war) {
    return war.MySideIsAttacker() ? TargetsName(war, shortName) : AttackersName(war, shortName);
}

// AttackUid is parsed only for a march of monsters. If it isn't a number, or no wave has that id,
// the caller's text is returned unchanged, without being cut here.
std::string MonstersNameOr(War war, const std::string& otherwise) {
    const std::optional<int32_t> id = war.MonsterCount >= 1 ? ParseNumber<int32_t>(war.AttackUid) : std::nullopt;
    const auto wave = id ? Npc_ComingConfig::EnsureGetMonsterConfigById(*id) : nullptr;
    return wave ? WorldMapSpec::FormattedStringByLength(Lang::GetString(wave->Name), shortName) : otherwise;
}

WarParty TargetOfOwnRally(War war) {
    const Tile type = war.TargetType;
    // Built before the type is known, but used only for buildings and giants. The raindrop and the
    // wish monster ask for their icons without a boss id.
    const WarHead icon = Icon(type, war.TargetId, NumberOrZero(war.BossId));
    if (type == Tile::City) return {Portrait(war.TargetUid, war.TargetPicVer), OtherSidesName(war)};
    if (IsAgainstAThrone(war)) return {{.Building = type}, OtherSidesName(war)};
    if (IsAgainstABuilding(war)) return {icon, BuildingsName(war, longName)};
    if (type == Tile::WEATHER_RAINDROP) return {Icon(type, war.TargetId), Lang::GetString("weather02")};  // "Raindrop"
    if (type == Tile::NEWYEAR_WISH_MONSTER) return {Icon(type, war.TargetId), Lang::GetString("new_year_wish_monster")};
    // Kinds that no case above has caught get a name but an empty head. Only giants go on to the
    // boss table, and one without a row there is named like a player.
    if (type != Tile::LargeMonster) return {{}, OtherSidesName(war)};
    const auto giant = Largemoster_MapmailConfig::GetDataById(NumberOrZero(war.BossId));
    return {icon, giant ? Lang::GetString(Lang::Level, giant->Level) : OtherSidesName(war)};
}

WarParty TargetOfTheirRally(War war) {
    if (IsAgainstAThrone(war)) return {{.Building = war.TargetType}, OwnSidesName(war)};
    if (!IsAgainstABuilding(war)) return {TargetsPortrait(war), OwnSidesName(war)};
    // The building belongs to the player's own side here, so its tag comes from his alliance and
    // not from the war. He may have no alliance model; the tag is then empty. Tag and kind are cut
    // together to 16 letters.
    const Ptr<AllianceModel> ownAlliance = Systems().WorldMap()->DataRef().CurrentPlayerAllianceModel();
    const std::string kind = Lang::GetString(war.TargetType == Tile::AllianceArea ? Lang::Fortress : Lang::SuperWeapon);
    return {Icon(war.TargetType),
            WorldMapSpec::FormattedStringByLength(
                WorldMapSpec::GetFormattedPlayerNameFlat(ownAlliance ? ownAlliance->Abbr : "", kind), longName)};
}

BothSides<WarParty> PartiesAtABuilding(War war) {
    // Has to come first: with the building unknown, both sides stay empty whatever BattleType
    // says. The siege is next because it too is shown without regard to BattleType.
    if (HasLostItsBuilding(war)) return {};
    const WarHead icon = Icon(war.TerritoryModel.TerritoryBuildingType);
    if (IsSiege(war))
        return {{LeadersHead(war), WholeName(war, /*ofAttacker=*/true)}, {icon, BuildingsName(war, shortName)}};
    const WarParty attacker{AttackersHead(war), AttackersName(war, shortName)};
    const WarParty building{icon, BuildingsName(war, longName)};
    // If a player is named as the target, his name stands beside the building's icon; otherwise
    // the building's own name does. Only the two cases of single attacks use it.
    const WarParty holder = war.TargetUid.empty() ? building : WarParty{icon, TargetsName(war, longName)};
    switch (war.BattleType) {
        case Attack_Person: return {attacker, holder};
        case Defend_Person: return {holder, attacker};
        case Attack_Team: return {{LeadersHead(war), OwnSidesName(war)}, building};
        case Defend_Team: return {building, {FirstMembersHead(war), OtherSidesName(war)}};
    }
    return {};
}

// ---- teams ----

// Returns this many places: the members from `first` on, and then free ones.
std::vector<WarHead> Places(const Members& members, int32_t places, int32_t first = 0) {
    std::vector<WarHead> heads;
    // Indexes past the end become free places, so `first` may exceed the size. With 2 members, 3
    // places and first = 1, the result is the second member and two free places.
    for (int32_t i = first; i < first + places; ++i)
        heads.push_back(i < CountOf(members) ? Portrait(*members[static_cast<size_t>(i)]) : WarHead::FreePlace());
    return heads;
}

// Never adds free places: 5 members give a count of 5 and three heads, 2 members give two.
WarTeam TeamOf(const Members& members) {
    return {CountOf(members), Places(members, std::min(CountOf(members), HeadLimitNum))};
}

// The leader's own picture stands above theirs.
WarTeam TeamWithoutLeader(const Members& members, int32_t memberMax) {
    // The count includes the leader, though his head is skipped. With 2 members of at most 5,
    // three places are drawn from index 1: one ally and two free ones. From 4 members on, all
    // three places hold allies.
    const int32_t count = CountOf(members);
    const int32_t placesWithFreeOne = count < memberMax ? count + 1 : count;
    return {count, Places(members, std::min(placesWithFreeOne, HeadLimitNum), /*first=*/1)};
}

// The first member is the leader.
Members OnTime(War war, int32_t now, bool withLeader) {
    // Keeps the order of the members, since TeamWithoutLeader skips whoever is first. With
    // `withLeader`, the leader stays even if his own arrival time has not come.
    Members kept;
    for (const Ref<MassMarchTeamMemberModel>& member : war.Members)
        if (!CameTooLate(war, *member, now) || (withLeader && member == war.Members.front())) kept.push_back(member);
    return kept;
}

WarTeam AttackedTeam(War war) {
    const Tile type = war.TargetType;
    const int32_t count = Defenders(war);
    // Caps the heads but not the count. With 5 reinforcements for a player the count is 6; TeamOf
    // gives three heads, the target's portrait in front makes four, and the resize drops the last.
    // At an alliance's building without reinforcements it is 0, so that portrait goes too.
    const size_t places = static_cast<size_t>(std::min(count, HeadLimitNum));
    // The target has no picture of a player here, so its icon is repeated for each place.
    if (type == Tile::WEATHER_RAINDROP) return {count, std::vector(places, Icon(type, war.TargetId))};
    if (type == Tile::LargeMonster || type == Tile::HeroComeMidBoss || type == Tile::ActBoss)
        return {count, std::vector(places, Icon(type, war.TargetId, NumberOrZero(war.BossId)))};
    std::vector<WarHead> heads = TeamOf(war.ReinforceList).Heads;
    heads.insert(heads.begin(), TargetsPortrait(war));
    heads.resize(places);
    return {count, heads};
}

}  // namespace

// The flag is text, and only exactly "true" counts. The checks below read TerritoryStat only after
// this one has passed.
bool IsTerritoryFight(War war) { return war.TerritoryFlag == "true"; }

bool IsSiege(War war) {
    return IsTerritoryFight(war) && war.TerritoryModel.TerritoryStat == WorldMapMassMarchController::TerritoryStat_6;
}

bool HasLostItsBuilding(War war) {
    return IsTerritoryFight(war) &&
           war.TerritoryModel.TerritoryStat == WorldMapMassMarchController::TerritoryStat_Error;
}

bool IsRally(War war) { return war.BattleType == Attack_Team || war.BattleType == Defend_Team; }

// The state of the territory outranks BattleType. For rallies the model says which side is the
// player's; for single marches BattleType itself does.
bool CheckAttacker(War war) {
    if (IsSiege(war)) return true;
    if (HasLostItsBuilding(war)) return false;
    return IsRally(war) ? war.MySideIsAttacker() : war.BattleType == Attack_Person;
}

bool CameTooLate(War war, const MassMarchTeamMemberModel& member, int32_t now) {
    // Both limits fall on `now`: with WaitTime 100 and now 100 the rally has set out, and a member
    // arriving at 100 is on time, but one arriving at 101 is too late.
    return war.WaitTime <= now && member.ArrivalTime > now;
}

int32_t Defenders(War war) {
    // Two reinforcements for a city make 3 defenders, but at an alliance's building or in a
    // territory fight they make 2.
    const bool isForAPlayer = !IsAgainstABuilding(war) && !IsTerritoryFight(war);
    return CountOf(war.ReinforceList) + (isForAPlayer ? 1 : 0);
}

BothSides<WarParty> Parties(War war) {
    if (IsTerritoryFight(war)) return PartiesAtABuilding(war);
    switch (war.BattleType) {
        case Attack_Person:
            return {{AttackersHead(war), AttackersName(war, longName)},
                    {SingleTargetsHead(war), WholeName(war, /*ofAttacker=*/false)}};
        case Defend_Person: {
            // "Turkeys, wave {0}"
            const std::string name = war.MarchType == EnumEnemyType::ENEMY_TYPE_TURKEY
                                         ? Lang::GetString("164307", war.TurkeyTotalTimes)
                                         : AttackersName(war, shortName);
            return {{SingleTargetsHead(war), TargetsName(war, longName)},
                    {SingleAttackersHead(war), MonstersNameOr(war, name)}};
        }
        case Attack_Team: return {{LeadersHead(war), OwnSidesName(war)}, TargetOfOwnRally(war)};
        case Defend_Team:
            // The name of a monster wave wins over the other side's name, which is only the
            // fallback.
            return {TargetOfTheirRally(war), {FirstMembersHead(war), MonstersNameOr(war, OtherSidesName(war))}};
    }
    return {};
}

BothSides<WarTeam> Teams(War war, int32_t now, int32_t memberMax) {
    // Members are shown only while TerritoryCrashTime is still ahead. Afterwards an empty list is
    // passed, which leaves one free place if memberMax allows it. The count is then replaced by
    // the number of drawn places less one, and the right side stays empty.
    if (IsSiege(war)) {
        WarTeam team =
            TeamWithoutLeader(war.TerritoryModel.TerritoryCrashTime > now ? war.Members : Members(), memberMax);
        team.Count = std::max(static_cast<int32_t>(team.Heads.size()) - 1, 0);
        return {team};
    }
    const bool atABuilding = IsTerritoryFight(war);
    if (war.BattleType == Attack_Team)
        return {TeamWithoutLeader(OnTime(war, now, /*withLeader=*/!atABuilding), memberMax),
                atABuilding ? TeamOf(war.ReinforceList) : AttackedTeam(war)};

    // From here on the left side defends. For a city with one reinforcement this is 2, so three
    // places are drawn: that member and two free ones.
    const int32_t defenders = Defenders(war);
    // A building counts as one more while it has room for troops.
    const int32_t takenPlaces = atABuilding && war.MaxSoldiers != war.CurrSoldiers ? defenders + 1 : defenders;
    // The row shows one place more than are taken, so there may be four.
    const WarTeam ownTeam{defenders, Places(war.ReinforceList, std::min(takenPlaces, HeadLimitNum) + 1)};
    // Monsters are known only by their number, so their heads stay empty: 5 of them give a count
    // of 5 and three heads without a name.
    if (atABuilding || war.MonsterCount < 1) return {ownTeam, TeamOf(war.Members)};
    return {ownTeam,
            {war.MonsterCount, std::vector<WarHead>(static_cast<size_t>(std::min(war.MonsterCount, HeadLimitNum)))}};
}

}  // namespace WarSides
