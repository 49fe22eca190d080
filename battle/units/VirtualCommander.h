#pragma once
// A hero's group in a battle: its members, its formation, and orders and effects for all of them. `Hero` is the hero's
// own unit on the ground. The player's groups wait until the player deploys them (RTSVirtualHeroEntity); the computer's
// start immediately (RTSVirtualEnemyEntity).

#include "battle/combat/CfgRecord.h"
#include "battle/units/BattleEntity.h"
#include "config/types/ArmyType.h"

class BattleUnitConfig;
class HeroCardInfo;
class RTSActiveEntity;
class RTSSkill;
class RTSUnitClusterConfig;
class UnitData;
struct RTSAttackTroopData;
struct UnitList;

class VirtualCommander : public BattleEntity {
public:
    VirtualCommander();

    Ref<RTSUnitClusterConfig> ClusterConfig;
    int32_t TroopId = 0, TroopCount = 0;  // the hero's soldiers: their unit type, and how many there are
    int32_t HeroUnitId = 0;
    int32_t SkillId = 0;  // -1: the hero has none
    // The soldiers on the ground. All are added at once, when the last one has been created.
    RefList<RTSActiveEntity> Troops;
    Ref<RTSActiveEntity> Hero;

    void SetClusterConfig(Ref<RTSUnitClusterConfig> config) { ClusterConfig = std::move(config); }
    virtual void LoadClusterConfig(Ptr<HeroCardInfo> card);  // nothing without one
    int32_t SkillConsume() const { return mSkillCost; }      // the morale that its next use costs
    void UseSkillConsume();                                  // after a use, which makes the next one dearer

    virtual bool IsAllDead() const = 0;
    Ref<RTSActiveEntity> FindAliveHeroOrSoldier() const;  // the hero if possible
    void StopAllSoldiers();                               // nobody calls it yet

    // Changes a value of all units for a skill; 0 restores it.
    void ChangeSoldierState(BattleEntityStateType state, UnitDataType dataType, float rate);
    float SkillValue() const;
    void AddStateForTroopsAndHero(BattleEntityStateType state) override;
    bool IsStateForTroopsAndHero(BattleEntityStateType state) const override;

    void Clear() override;

protected:
    // How a group is drawn up: the distance between two lines, and between two soldiers of a line. By `zigzag` they
    // step out of the line, alternately to both sides.
    struct Formation {
        float line, man, zigzag;
        int32_t perLine;
        // Where the soldier `index` of `count` stands in a group around `middle`, out of the line by `sidestep`. Each y
        // is the map's z.
        Vector2 PlaceOf(int32_t index, int32_t count, const Vector2& middle, const Vector3& forward,
                        float sidestep) const;
    };
    static constexpr Formation FormationOfCommandos{.line = 0.75f, .man = 0.4f, .zigzag = 0, .perLine = 16};
    // `atOnce`: creates all units immediately, otherwise one per frame.
    ::Routine Deployment(float x, float z, float altitude, Vector3 forward, bool atOnce);

    virtual Formation FormationOf(int32_t troopId) const = 0;
    virtual EnumUnitForce Force() const = 0;
    virtual ::BattleEntityType SoldierType() const = 0;
    virtual StateActionType TargetFinder() const = 0;
    virtual bool IsFoe(const RTSActiveEntity& unit) const = 0;
    virtual bool KeepsInMap(bool isHero) const = 0;
    virtual void Strengthen(RTSActiveEntity& unit) = 0;  // adds its side's bonuses, then sets the health
    virtual void OnCreated(RTSActiveEntity& unit, bool isHero) = 0;
    virtual void OnDeployed() {}
    virtual void OnSoliderDead() { --mAliveUnitCount; }
    virtual void Trace(const std::string& step, bool isError) const {}
    void FindAssaultableEnemies();
    RefList<RTSActiveEntity> Group() const;  // the hero, then the soldiers

    int32_t mAliveUnitCount = 0;
    bool mIsHeroKnown = false, mIsDeployed = false;  // the hero is known; the units are on the ground
    const Ref<UnitList> mAllEnemies;                 // one list for all units of the group
    RefList<AssetBundleRenderProperty> mIndicators;  // on the ground, for as long as they are needed

private:
    // The steps of a deployment, by their numbers in the log.
    enum DeployStep : int32_t { Start = 1, FirstOfLine, NextInLine, HeroComes, AllAppear };
    bool HasCluster(DeployStep step) const;
    Ref<BattleUnitConfig> MakeConfig(const RTSAttackTroopData& record, int32_t unitId, int32_t number,
                                     const Vector2& place) const;
    Ref<RTSActiveEntity> CreateSoldier(const Ref<BattleUnitConfig>& config, const CfgRecord<RTSCfgUnit>& unitCfg,
                                       float altitude, bool isHero);
    bool DeployHero(const Vector2& place, float altitude);
    void AppearTogether();
    void SetSoldierState(const Ref<RTSActiveEntity>& unit);
    void SetSoldierWeaponSound(UnitData& data) const;

    Ref<RTSSkill> mSkill;
    int32_t mSkillCost = 0, mSkillCostStep = 0;
    ArmyType mArmyType{};
    // Who has been created, but isn't shown yet: all appear together.
    RefList<RTSActiveEntity> mHiddenTroops;
    Ref<RTSActiveEntity> mHiddenHero;
};
