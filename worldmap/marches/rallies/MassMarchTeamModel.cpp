/*
 * Turns the server's data on a war into models: the war itself, the members on either side, and
 * the captain's bonuses. The war's parser fills the members first, then derives from them who
 * leads and whether the player takes part, and works out the battle type last. That type later
 * decides which list of members counts as the player's side. The table of bonuses serves both
 * directions, reading a captain's values from data and writing the player's own in the same form.
 */
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "effects/BuffParams.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapDataRefController.h"

namespace {
namespace Captains {

using Cell = CaptainProbCellType;
using Attribute = AttributeType;
using Heroes = HeroMarchEffect;

// clang-format off
constexpr struct {
    // Each row ties a cell to its key in the data, the text of its name and the effects that add
    // up to its value. The order of the rows is also the order of ModelList.
    Cell type;
    const char *key, *name;
    Heroes ofHeroes;
    Attribute ofTroops, ofRallies;
} bonuses[] = {
    {Cell::At1, "at1", "163046",    Heroes::Mass_FootArmyAtk, Attribute::FootArmyAtk,     Attribute::MassInfantryAtk},
    {Cell::At2, "at2", "163046x3",  Heroes::Mass_RideArmyAtk, Attribute::RideArmyAtk,     Attribute::MassCavaLryAtk},
    {Cell::At3, "at3", "163046x6",  Heroes::Mass_BowArmyAtk,  Attribute::BowArmyAtk,      Attribute::MassArcherAtk},
    {Cell::At4, "at4", "163046x9",  Heroes::Mass_CarArmyAtk,  Attribute::CarArmyAtk,      Attribute::MassChariotAtk},
    {Cell::Df1, "df1", "163046x1",  Heroes::Mass_FootArmyDef, Attribute::FootArmyDefense, Attribute::MassInfantryDef},
    {Cell::Df2, "df2", "163046x4",  Heroes::Mass_RideArmyDef, Attribute::RideArmyDefense, Attribute::MassCavaLryDef},
    {Cell::Df3, "df3", "163046x7",  Heroes::Mass_BowArmyDef,  Attribute::BowArmyDefense,  Attribute::MassArcherDef},
    {Cell::Df4, "df4", "163046x10", Heroes::Mass_CarArmyDef,  Attribute::CarArmyDefense,  Attribute::MassChariotDef},
    {Cell::Bl1, "bl1", "163046x2",  Heroes::Mass_FootArmyHp,  Attribute::FootArmyHP,      Attribute::MassInfantryHP},
    {Cell::Bl2, "bl2", "163046x5",  Heroes::Mass_RideArmyHp,  Attribute::RideArmyHP,      Attribute::MassCavaLryHP},
    {Cell::Bl3, "bl3", "163046x8",  Heroes::Mass_BowArmyHp,   Attribute::BowArmyHP,       Attribute::MassArcherHF},
    {Cell::Bl4, "bl4", "163046x11", Heroes::Mass_CarArmyHp,   Attribute::CarArmyHP,       Attribute::MassChariotHF},
};
// clang-format on

}  // namespace Captains
}  // namespace

void MassMarchTeamCaptainProbModel::ParseFrom(const SFSObject& data) {
    ModelList.clear();
    for (const auto& bonus : Captains::bonuses) {
        // A missing key leaves the row out altogether, while an empty value keeps it, with an
        // empty text.
        if (!data.ContainsKey(bonus.key)) continue;
        std::string value = data.EnsureGetUtfString(bonus.key);
        if (!value.empty()) {
            // The signs have to go before the text is read as a number: "+12.5%" becomes "12.5"
            // and is then shown as "12.50".
            std::erase_if(value, [](char sign) { return sign == '+' || sign == '%'; });
            value = Format("{0:f2}", NumberOrZero<float>(value));
        }
        ModelList.push_back({bonus.type, Lang::GetString(bonus.name), value});
    }
}

// Writes the same keys that ParseFrom reads, so the result can be passed to it. Each value is the
// sum of three effects: that of the troop type, that of rallies, and that of the given heroes on a
// march. The sum is a fraction and is written as a percentage: 0.125 becomes "12.50".
SFSObject MassMarchTeamCaptainProbModel::OfThePlayer(const RefList<HeroCardInfo>& heroes) {
    BuffComputationSystem& effects = *Systems().BuffComputation();
    WorldMarchViewTime_BuffParam march;
    march.HeroList = heroes;
    SFSObject bonuses;
    for (const auto& bonus : Captains::bonuses) {
        const EffectValue sum = effects.SumAllEffect(bonus.ofTroops) + effects.SumAllEffect(bonus.ofRallies) +
                                effects.HeroMarchProvider->GetEffectValue(bonus.ofHeroes, &march);
        bonuses.PutUtfString(bonus.key, Format("{0:f2}", sum.FloatValue() * 100));
    }
    return bonuses;
}

void MassMarchTeamMemberModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("uid", Uid).Take("name", Name).Take("abbr", Abbr).Take("allianceId", AllianceId);
    data.Take("pic", Pic).Take("picVer", PicVer).Take("totalTroops", TotalTroops).Take("soldiers", Soldiers);
    data.Take("heroes", Heroes).Take("r_heroItem", RHeroitems);
    data.TakeSeconds("startTime", StartTime).TakeSeconds("arrivalTime", ArrivalTime);
}

// Returns the id of the army with the most soldiers, or 0 if the list is empty or no count is
// above zero. Of equal counts the first wins: with 300, 500 and 500 it is the second entry.
int32_t MassMarchTeamMemberModel::GetMaxCountArmyID() const {
    const auto largest = std::ranges::max_element(Soldiers, {}, &SoldiersModel::Count);
    return largest != Soldiers.end() && largest->Count > 0 ? NumberOrZero(largest->ArmyId) : 0;
}

void MassMarchTeamModel::ParseFrom(const SFSObject& data) {
    data.Take("teamId", TeamId).Take("uuid", MarchId).Take("type", Type).Take("mType", MarchType);
    data.Take("crossServer", CrossServer).Take("mySide", MySide);
    data.TakeSeconds("createTime", CreateTime).TakeSeconds("waitTime", WaitTime);
    data.TakeSeconds("marchTime", MarchTime);

    data.Take("attackUid", AttackUid).Take("attackName", AttackName).Take("attackId", AttackId);
    data.Take("attackPic", AttackPic).Take("attackPicVer", AttackPicVer);
    data.Take("attackAName", AttackAName).Take("attackAAbbr", AttackAAbbr).Take("attackAIcon", AttackAIcon);
    data.Take("member", Members).Take("currSoldiers", CurrSoldiers).Take("maxSoldiers", MaxSoldiers);
    data.Take("captainProb", CaptainProb).Take("monsterCount", MonsterCount).Take("turkeyMaxWave", TurkeyTotalTimes);
    // Reset here because the loop can only switch it on. The loop needs AttackUid and Members, so
    // it has to follow their parsing; reinforcements don't count as taking part.
    IsTakePart = false;
    for (const Ref<MassMarchTeamMemberModel>& member : Members) {
        member->IsLeader = member->Uid == AttackUid;
        IsTakePart |= member->Uid == Systems().WorldMap()->DataRef().MyUid();
    }

    data.Take("targetUid", TargetUid).Take("targetName", TargetName).Take("targetId", TargetId);
    data.Take("targetPic", TargetPic).Take("targetPicVer", TargetPicVer);
    data.Take("targetAName", TargetAName).Take("targetAAbbr", TargetAAbbr).Take("targetAIcon", TargetAIcon);
    data.Take("targetType", TargetType).Take("targetCityLevel", TargetCityLevel).Take("bossId", BossId);
    data.Take("reinforce", ReinforceList).Take("reinfoceCount", ReinfoceCount).Take("reinforceMax", ReinforceMax);
    // Emptied first, so that parsing again without a building doesn't keep the old one. It is
    // filled only if both keys are there, with the type set before "territory" is read into the
    // same model.
    TerritoryModel = {};
    data.Take("territoryFight", TerritoryFlag);
    if (data.ContainsKey("territoryFight") && data.ContainsKey("territory"))
        data.Take("building", TerritoryModel.TerritoryType).Take("territory", TerritoryModel);
    // Comes last, as it depends on the side, the team and the number of monsters read above. The
    // presence of the key marks a war with monsters, so a count of 0 still does.
    BattleType = BattleTypeOf(data.ContainsKey("monsterCount"));
}

// For monsters the count alone decides: 0 or 1 gives Defend_Person, 2 or more Defend_Team.
// Otherwise the side chooses between attack and defence, and having a team between a rally and a
// single march.
MassMarchTeamModelBattleType MassMarchTeamModel::BattleTypeOf(bool isOfMonsters) const {
    using enum MassMarchTeamModelBattleType;
    // Monsters of events always attack, whatever "mySide" and "teamId" say. Only live servers list them.
    if (isOfMonsters) return MonsterCount < 2 ? Defend_Person : Defend_Team;
    if (MySideIsAttacker()) return HasTeam() ? Attack_Team : Attack_Person;
    return HasTeam() ? Defend_Team : Defend_Person;
}

// Returns a reference into this model, so it must not outlive it, and its content changes with the
// next ParseFrom. It relies on BattleType, so a war with monsters gives the reinforcements.
const RefList<MassMarchTeamMemberModel>& MassMarchTeamModel::MembersOfMySide() const {
    using enum MassMarchTeamModelBattleType;
    return BattleType == Attack_Person || BattleType == Attack_Team ? Members : ReinforceList;
}
