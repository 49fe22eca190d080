#pragma once
// Smaller containers of a battle's layer.

#include <map>

#include "assets/bundles/AssetBundleLoader.h"
#include "battle/combat/BattleContainer.h"
#include "foundation/utils/behaviours/ChangeColor.h"
#include "scene/properties/collections/KeyValueProperty.h"

class BattleUnitConfig;
class RTSUnitClusterConfig;
class SkillDescriptionProperty;
enum class EnumSkillAttackTarget;
enum class SkillAddType : int32_t;

class BattleUnitConfigContainer : public BattleContainer {
public:
    RefList<BattleUnitConfig> DefenderConfigs;      // the units on the map
    RefList<RTSUnitClusterConfig> AttackerConfigs;  // the player's troops
    RefList<BattleUnitConfig> EditorConfigs;        // what is placed in the battle editor
};

// The bonuses from heroes' passive skills. A troop's bonus is found by its hero's uuid.
class PassiveSkillAdditionContainer : public BattleContainer {
public:
    KeyValueProperty<SkillAddType, float> MoraleGrowUp;  // of the whole army; only Type_RTS_Morale_GrowUp has a value
    KeyValueProperty<std::string, float> AttackAdd, HpAdd;
    void ClearOnExiting() override;
};

// The morale, attack and health that the player's robot gives to all his units.
class CrazyRobotSkillAdditionContainer : public BattleContainer {
public:
    float MoraleGrowUp = 0, AttackAdd = 0, HpAdd = 0;
    void ClearOnExiting() override { MoraleGrowUp = AttackAdd = HpAdd = 0; }
};

class SkillDescriptionContainer : public BattleContainer {
public:
    SkillDescriptionContainer();
    Ref<SkillDescriptionProperty> GetFromCacheOrCreate(EnumSkillAttackTarget attackType) const;

private:
    const Ref<SkillDescriptionProperty> mPosition, mEntity;
};

class MaterialContainer : public BattleContainer, public IOutsideMaterialInterface {
public:
    void LoadChangeColorMaterial();
    Ptr<Material> GetChangeColorMaterial() override { return mChangeColor; }  // in which units flash
    void ClearOnExiting() override;

private:
    Ref<Material> mChangeColor;
    DisposableGroup mAssets;
};

// The positions where helicopters drop their troops, side by side.
class RTSTroopGridContainer : public BattleContainer {
public:
    enum class Direction { Left, Right };  // in which the helicopters fly: along the map's x, or its z
    std::vector<Rect> RangePoint;          // the areas for troops; y is the map's z

    void StartUpdate();
    Vector2 ApplyTroopGrid(const Vector2& grid, Direction direction);  // taken for a while
    void ClearOnExiting() override;

private:
    bool ContainPoint(const Vector2& point, Direction direction) const;
    Vector2 Reserve(const Vector2& place);
    void Tick();

    KeyValueProperty<int64_t, int64_t> mAppliedGrids;  // reserved until, in world milliseconds
    SerialDisposable mUpdate;
};
