#pragma once
// Fights against other heroes and their troops. An event sets the opponents, then starts the battle.

#include <map>

#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/BattleGameTypes.h"
#include "heroes/core/HeroCardInfo.h"

class RTSUnitClusterConfig;

// What the player's side gains when all its troops are of one kind.
enum class EnumRTSStrategyType {
    None = 0,
    AllHeroType_Same_INFANTRY = 1,
    AllHeroType_Same_CAVALRY = 2,
    AllHeroType_Same_ARCHER = 3,
    AllHeroType_Same_BATTERING = 4
};

class RTSEnemyBattleContainer : public ZoneContainer {
public:
    static Ptr<RTSEnemyBattleContainer> OfZone();  // none without the campaign's layer

    float EnemyAttackBuff = 0, EnemyHpBuff = 0;  // in percent

    void GenerateBattleEnemyes(const HeroCards& heroes);
    void SetAttackAndHpBuff(float attackBuff, float hpBuff);
    void ClearStrategy() { mStrategy.clear(); }
    void AddStrategy(EnumRTSStrategyType type, float value) { mStrategy[type] += value; }
    void StartEnemyBattle(int32_t gameLevelId, int32_t gameLevelPos, EnumRTSGameType type);

    static Ref<HeroCardInfo> ParseHero(const SFSObject& data);  // as the server describes heroes of no player
    // ---- none without the layer, and for an unknown hero ----
    static Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid);
    static Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid);
    static float GetStrategyValue();  // for each hero of the player's side, in percent

private:
    RefList<RTSUnitClusterConfig> mEnemies;
    HeroCards mHeroes;
    std::map<EnumRTSStrategyType, float> mStrategy;
};
