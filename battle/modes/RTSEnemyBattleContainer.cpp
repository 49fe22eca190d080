/*
 * Keeps the opponents of one battle: the heroes, the troop configs made from them, their buffs,
 * and the bonuses for an army of a single kind. The caller fills these in first, then
 * StartEnemyBattle passes the level to the zone layer. The static getters find the same container
 * again through that layer, so battle code needs only a hero's uuid.
 */
#include "battle/modes/RTSEnemyBattleContainer.h"

#include <algorithm>
#include <set>

#include "battle/campaign/RTSZoneLayer.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "heroes/core/growth/HeroArmband.h"
#include "net/data/SFSObject.h"

Ptr<RTSEnemyBattleContainer> RTSEnemyBattleContainer::OfZone() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? Ptr<RTSEnemyBattleContainer>(zone->EnemyBattleContainer) : nullptr;
}

// Replaces both lists together, so no earlier opponent remains and each config has the same index
// as its hero. Buffs and strategies stay as they are.
void RTSEnemyBattleContainer::GenerateBattleEnemyes(const HeroCards& heroes) {
    mHeroes = heroes;
    mEnemies.clear();
    for (const Ref<HeroCardInfo>& hero : heroes) mEnemies.push_back(RTSUnitClusterConfig::Of(*hero));
}

void RTSEnemyBattleContainer::SetAttackAndHpBuff(float attackBuff, float hpBuff) {
    EnemyAttackBuff = attackBuff;
    EnemyHpBuff = hpBuff;
}

void RTSEnemyBattleContainer::StartEnemyBattle(int32_t gameLevelId, int32_t gameLevelPos, EnumRTSGameType type) {
    // Without the zone layer no battle starts, and the caller isn't told.
    if (mZoneLayer) mZoneLayer->StartAttack(EnumRTSClimbAttack_Type::Attack, gameLevelId, gameLevelPos, type);
}

Ref<HeroCardInfo> RTSEnemyBattleContainer::ParseHero(const SFSObject& data) {
    const auto hero = Make<HeroCardInfo>(data.EnsureGetUtfStringAsInt("specId", 0), EnumHeroDataSource::Others);
    hero->UUID = data.EnsureGetUtfString("uuid");
    hero->SetStar(data.EnsureGetInt("star"));
    hero->SetLevel(data.EnsureGetInt("level"));
    hero->SetRankLevel(data.EnsureGetInt("rank"));
    hero->ArmbandData = HeroArmbandSpec::GetArmbandInfo(data.EnsureGetInt("a_c"), data.EnsureGetInt("a_lv"));
    return hero;
}

Ref<RTSUnitClusterConfig> RTSEnemyBattleContainer::GetBattleEnemyConfig(const std::string& heroUuid) {
    if (Ptr<RTSEnemyBattleContainer> enemies = OfZone())
        for (const Ref<RTSUnitClusterConfig>& troop : enemies->mEnemies)
            if (troop->CfgHeroUid == heroUuid) return troop;
    return nullptr;
}

Ref<HeroCardInfo> RTSEnemyBattleContainer::GetHeroCardInfo(const std::string& heroUuid) {
    // An empty uuid is refused, as it would otherwise match a hero whose own UUID is empty.
    if (Ptr<RTSEnemyBattleContainer> enemies = OfZone(); enemies && !heroUuid.empty())
        for (const Ref<HeroCardInfo>& hero : enemies->mHeroes)
            if (hero->UUID == heroUuid) return hero;
    return nullptr;
}

namespace {
EnumRTSStrategyType StrategyFor(ArmyType onlyArmy) {
    switch (onlyArmy) {
        case ArmyType::ARM_INFANTRY: return EnumRTSStrategyType::AllHeroType_Same_INFANTRY;
        case ArmyType::ARM_CAVALRY: return EnumRTSStrategyType::AllHeroType_Same_CAVALRY;
        case ArmyType::ARM_ARCHER: return EnumRTSStrategyType::AllHeroType_Same_ARCHER;
        case ArmyType::ARM_BATTERING: return EnumRTSStrategyType::AllHeroType_Same_BATTERING;
        default: return EnumRTSStrategyType::None;
    }
}
}  // namespace

// The bonus counts only in a battle of the type RTS_Enemy_Battle, and 0 stands for no bonus.
float RTSEnemyBattleContainer::GetStrategyValue() {
    Ptr<RTSEnemyBattleContainer> enemies = OfZone();
    Ptr<RTSBattleLayer> battle = RTSBattleLayer::Find();
    if (!enemies || !battle || battle->PreparationData().GameType != EnumRTSGameType::RTS_Enemy_Battle) return 0;
    std::set<ArmyType> armies;
    for (const Ref<RTSUnitClusterConfig>& troop : battle->UnitConfigs->AttackerConfigs) armies.insert(troop->ArmType);
    // The set keeps one entry per kind: three infantry troops give size 1 and look up
    // AllHeroType_Same_INFANTRY, while two infantry and one archer troop give size 2 and no bonus.
    // With no attackers the size is 0, so begin() isn't dereferenced below.
    if (armies.size() != 1) return 0;
    // Uses find instead of the index operator, so that asking doesn't add an entry.
    const auto found = enemies->mStrategy.find(StrategyFor(*armies.begin()));
    return found == enemies->mStrategy.end() ? 0 : found->second;
}
