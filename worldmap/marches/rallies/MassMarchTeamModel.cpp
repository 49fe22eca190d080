#include "worldmap/marches/rallies/MassMarchTeamModel.h"

#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "effects/BuffParams.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapDataRefController.h"

namespace {

// The rows are in the order of CaptainProbCellType.
// clang-format off
constexpr struct {
    const char *key, *name;
    HeroMarchEffect ofHeroes;
    AttributeType ofTroops, ofRallies;
} captainBonuses[] = {
    {"at1", "163046",    HeroMarchEffect::Mass_FootArmyAtk, AttributeType::FootArmyAtk,     AttributeType::MassInfantryAtk},
    {"at2", "163046x3",  HeroMarchEffect::Mass_RideArmyAtk, AttributeType::RideArmyAtk,     AttributeType::MassCavaLryAtk},
    {"at3", "163046x6",  HeroMarchEffect::Mass_BowArmyAtk,  AttributeType::BowArmyAtk,      AttributeType::MassArcherAtk},
    {"at4", "163046x9",  HeroMarchEffect::Mass_CarArmyAtk,  AttributeType::CarArmyAtk,      AttributeType::MassChariotAtk},
    {"df1", "163046x1",  HeroMarchEffect::Mass_FootArmyDef, AttributeType::FootArmyDefense, AttributeType::MassInfantryDef},
    {"df2", "163046x4",  HeroMarchEffect::Mass_RideArmyDef, AttributeType::RideArmyDefense, AttributeType::MassCavaLryDef},
    {"df3", "163046x7",  HeroMarchEffect::Mass_BowArmyDef,  AttributeType::BowArmyDefense,  AttributeType::MassArcherDef},
    {"df4", "163046x10", HeroMarchEffect::Mass_CarArmyDef,  AttributeType::CarArmyDefense,  AttributeType::MassChariotDef},
    {"bl1", "163046x2",  HeroMarchEffect::Mass_FootArmyHp,  AttributeType::FootArmyHP,      AttributeType::MassInfantryHP},
    {"bl2", "163046x5",  HeroMarchEffect::Mass_RideArmyHp,  AttributeType::RideArmyHP,      AttributeType::MassCavaLryHP},
    {"bl3", "163046x8",  HeroMarchEffect::Mass_BowArmyHp,   AttributeType::BowArmyHP,       AttributeType::MassArcherHF},
    {"bl4", "163046x11", HeroMarchEffect::Mass_CarArmyHp,   AttributeType::CarArmyHP,       AttributeType::MassChariotHF},
};
// clang-format on

}  // namespace

void MassMarchTeamCaptainProbModel::ParseFrom(const SFSObject& data) {
    ModelList.clear();
    for (const auto& bonus : captainBonuses) {
        if (!data.ContainsKey(bonus.key)) continue;
        std::string value = data.EnsureGetUtfString(bonus.key);
        if (!value.empty()) {
            std::erase_if(value, [](char sign) { return sign == '+' || sign == '%'; });
            value = Format("{0:f2}", NumberOrZero<float>(value));
        }
        ModelList.push_back(
            {static_cast<CaptainProbCellType>(&bonus - captainBonuses + 1), Lang::GetString(bonus.name), value});
    }
}

SFSObject MassMarchTeamCaptainProbModel::OfThePlayer(const RefList<HeroCardInfo>& heroes) {
    BuffComputationSystem& effects = *Systems().BuffComputation();
    WorldMarchViewTime_BuffParam march;
    march.HeroList = heroes;
    SFSObject bonuses;
    for (const auto& bonus : captainBonuses) {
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
    TerritoryModel = {};
    data.Take("territoryFight", TerritoryFlag);
    if (data.ContainsKey("territoryFight") && data.ContainsKey("territory"))
        data.Take("building", TerritoryModel.TerritoryType).Take("territory", TerritoryModel);
    BattleType = BattleTypeOf(data.ContainsKey("monsterCount"));
}

MassMarchTeamModelBattleType MassMarchTeamModel::BattleTypeOf(bool isOfMonsters) const {
    using enum MassMarchTeamModelBattleType;
    // Monsters of events always attack, whatever "mySide" and "teamId" say. Only live servers list them.
    if (isOfMonsters) return MonsterCount < 2 ? Defend_Person : Defend_Team;
    if (MySideIsAttacker()) return HasTeam() ? Attack_Team : Attack_Person;
    return HasTeam() ? Defend_Team : Defend_Person;
}

const RefList<MassMarchTeamMemberModel>& MassMarchTeamModel::MembersOfMySide() const {
    using enum MassMarchTeamModelBattleType;
    return BattleType == Attack_Person || BattleType == Attack_Team ? Members : ReinforceList;
}
