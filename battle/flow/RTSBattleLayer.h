#pragma once
// The scene of a real-time battle. The same layer is used for all battles: its data are cleared between them.

#include <map>
#include <optional>

#include "battle/flow/BattleGameTypes.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/StandaloneSceneLayer.h"
#include "scene/properties/processes/BindSetProperty.h"
#include "scene/properties/values/DynamicValueProperty.h"
#include "scene/properties/values/EnumCallProperty.h"

class BattleBuffContainer;
class BattleEffectContainer;
class BattleMapArrangement;
class BattleMapPreparationData;
class BattleUnitConfigContainer;
class CrazyRobotSkillAdditionContainer;
class GroundInputEntity;
class MaterialContainer;
class ParticleContainer;
class PassiveSkillAdditionContainer;
class ProjectileContainer;
class RTSActiveEntity;
class RTSTroopGridContainer;
class RTSVirtualEnemyEntity;
class RTSVirtualHeroEntity;
class SkillContainer;
class SkillDescriptionContainer;
class UIItem;
enum class ArmyType : int32_t;
enum class SkillAddType : int32_t;

// Values that the whole battle shares.
enum class EnumBattleValue { AssemblyToPosition = 0, AssemblyToEntity = 1 };

class RTSBattleLayer : public StandaloneSceneLayer<BindingPropertyEntity>, public ISupersetInterface {
public:
    template <class T>
    using Subsets = Ref<EntitySubsetsProperty<BindingPropertyEntity, T>>;

    explicit RTSBattleLayer(SceneObjectContext& context);
    void OnMade() override;

    static Ptr<RTSBattleLayer> Find();              // none before the login
    Ptr<RoutineObjectProperty> GetRoutine() const;  // that of its scene

    // The kind of the current battle. If he began it from within another one, as from the short campaign's room, this
    // is at first the kind of the old battle, and then None: ask PreparationData().
    EnumRTSGameType GameType = EnumRTSGameType::None;
    EnumRTSGameType PreGameType = EnumRTSGameType::None;  // of the previous battle; nothing reads it
    // Whether this is the short campaign's show, also while the preparation data are already those of his next battle.
    bool PlaysByItself() const { return GameType == EnumRTSGameType::RTS_PLUG_Animation; }

    // ---- what a battle consists of ----
    Ref<::BattleMapArrangement> BattleMapArrangement;
    Ref<ProjectileContainer> Projectiles;
    Ref<ParticleContainer> Particles;
    Ref<SkillContainer> Skills;
    Ref<SkillDescriptionContainer> SkillDescriptions;
    Ref<BattleEffectContainer> Effects;
    Ref<BattleUnitConfigContainer> UnitConfigs;
    Ref<BattleBuffContainer> Buffs;
    Ref<MaterialContainer> Materials;
    Ref<PassiveSkillAdditionContainer> PassiveSkillAddition;
    Ref<CrazyRobotSkillAdditionContainer> CrazyRobotSkillAddition;
    Ref<RTSTroopGridContainer> TroopGridContainer;
    BattleMapPreparationData& PreparationData() const;  // those of the arrangement

    // ---- who stands in it ----
    Subsets<RTSActiveEntity> ActiveSubsets;
    Subsets<RTSVirtualHeroEntity> VirtualHeroSubsets;
    Subsets<RTSVirtualEnemyEntity> VirtualEnemySubsets;
    Subsets<GroundInputEntity> GroundInputSubsets;

    Ref<EventRelativeProperty> GroundInputEventRelative;  // taps on the places for troops
    DynamicValueProperty BattleValue;                     // by EnumBattleValue
    std::optional<Vector3> ClickPostion;                  // where a unit was tapped, while that tap is being handled
    Ref<UIItem> SingleBubble;                             // the open bubble, if any

    // Bonuses from research for a hero's troops; always contains both keys, in percent.
    static std::map<SkillAddType, float> GetBuffByArmyType(ArmyType armyType);

    void ClearContainer();

    bool IsEnteredAgain() const override;
    void AfterLogin(SceneType type) override;
    void OnUpdate() override {}  // nothing: units and clocks have routines of their own
    void OnLeave() override;
    void ListenToTouch(SingleTouchInputHandlerProperty& press) override;
    Routine OnPreEnter(SceneType from, SceneType to) override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnExiting(SceneType to) override;
    Routine OnPostExit(SceneType to) override;
    Routine OnPreReturn(SceneType to) override;
    Routine OnReturning(SceneType to) override;
    Routine OnPostReturn(SceneType to) override;
    Routine OnOpenFloating() override;

private:
    using Ground = std::optional<Vector3>;
    void OnAnyClick(Ground place);
    void OnEmptyClick(Ground place);
    void OnPostClick(Ground place);
    void ShowHudOnly();
    void ClearEntities();
    void CloseBubble();

    BindSetProperty mContainers;
};
