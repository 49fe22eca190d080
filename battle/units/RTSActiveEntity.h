#pragma once
// A unit on the ground of a real-time battle: a soldier, a hero, a building, a trap, a boss, or what carries a skill.
//
//   Ref<RTSActiveEntity> unit = layer.EntityMgr().CreateEntity<RTSActiveEntity>();
//   unit->SelfData().SetUnitCfg(config, unitCfg, level);
//   unit->SelfData().InitializeDynamicDataFinally();
//   unit->VerifyProjectileName();
//   unit->SetBattleEntityType(BattleEntityType::ConfigUnit);        its abilities and weapons
//   unit->SetStartState(StateActionType::OnInitializeByConfig);     its model, and its behaviours
//   unit->SetPosition(altitude);

#include "battle/combat/IParticleOwnerInterface.h"
#include "battle/units/BattleEntity.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitPictures.h"
#include "battle/units/properties/BattleInteractionProperty.h"
#include "battle/units/properties/DragProperty.h"
#include "scene/properties/looks/AnimatorProperty.h"
#include "scene/properties/motion/PathFindingProperty.h"

class AbilityContainer;
class BattleMapProperty;
class EffectProperty;
class ProjectileProperty;
class WeaponContainer;
enum class EnumEffectType;
struct MapGridProperty;

// Whether a unit is rooted, and so can't move.
class MoveStateProperty {
public:
    SafeAction<> EnterRooted, LeaveRooted;
    void SetRootedState(bool rooted);
    void Stop() { mIsRooted = false; }  // without a notification
    void Clear();

private:
    bool mIsRooted = false;
};

class RTSActiveEntity : public BattleEntity, public IParticleOwnerInterface {
public:
    RTSActiveEntity();
    void OnMade() override;

    // ---- what it is ----
    // Its own data, or those of the skill that it is firing. For its health, place and movement ask SelfData().
    UnitData& GetUnitData() const { return mBorrowedData ? *mBorrowedData : *mOwnData; }
    UnitData& SelfData() const { return *mOwnData; }
    Ref<UnitData> ShareData() const { return mOwnData; }  // for units that use it in place of their own
    void SetUsingData(Ref<UnitData> data);                // none: its own again
    EnumEntityFlag EntityFlag = EnumEntityFlag::Default;  // only tests read it
    bool IsEnemy(const RTSActiveEntity& other) const;

    BattleInteractionProperty InteractionData{*this};
    const Ref<AnimatorProperty> Animator = Make<AnimatorProperty>();
    const Ref<::AbilityContainer> AbilityContainer;
    const Ref<::WeaponContainer> WeaponContainer;
    KeyValueProperty<std::string, Ref<EffectProperty>> ExclusiveEffects;  // those that act on it, by their ids
    UnitHudProperty UnitHud{*this};
    UnitBuffEffectProperty UnitBuffEffect;
    DragProperty Drag;
    SafeAction<RTSActiveEntity*> OnEntityClicked;

    // ---- life of the object ----
    void SetSceneContext(SceneObjectContext& context) override;
    void SetBattleEntityType(::BattleEntityType type) override;
    void OnInitializeAnimator();
    void OnInitializeCollider(std::optional<Vector3> extents = {});
    void ActiveClickCollider(const Callback<RTSActiveEntity*>& onClick);
    void OnClick() override;
    void OnLongClick() override;
    void OnTouchDown() override { Drag.OnDragStart.Invoke(); }
    void OnTouchMove(CameraProperty& camera) override { Drag.OnDraging.Invoke(&camera); }
    void OnTouchUp() override { Drag.OnDragEnd.Invoke(); }
    void OnTouchCaptureReleased() override;
    void Clear() override;

    // ---- states ----
    bool InEntityState(BattleEntityStateType state) const { return EntityState->HasState(state); }
    bool IsDead() const { return InEntityState(BattleEntityStateType::Shutdown) && IsKilled(); }
    bool IsOwnerDead() const override { return IsDead(); }
    // The same as IsDead: the state Dead only comes with Shutdown.
    bool IsKilled() const { return InEntityState(BattleEntityStateType::Dead); }
    void AddDeadCall(const Callback<>& action);
    void RemoveDeadCall(const Callback<>& action);
    // From now on shows the effects of the changes that skills make to its group.
    void ShowModifiers();

    // ---- where it is ----
    float Radius() const;
    Bounds ColliderBounds() const;
    Vector3 GetColliderPosition() const;
    float CalDistance(const RTSActiveEntity& other) const { return Distance(other.GetColliderPosition()); }
    float Distance(const Vector3& position) const { return ::Distance(position, GetColliderPosition()); }
    void SetPosition(float altitude);       // its cell of the map
    void SetFloatPosition(float altitude);  // at the position set by its commander
    void SetPosition(const Vector3& position) { mOwnData->Position.SetValue(position); }
    void SetForward(const Vector3& forward);
    bool IsNowPositionOccupied() const;           // nobody asks yet
    bool CanGoTo(const Vector3& position) const;  // no building stands there
    bool CanStay() const;                         // where its model was dragged to
    // With bMove CanGoTo, otherwise CanStay, which also moves the position into the map.
    bool IsPositionAvailable(Vector3& position, bool bMove) const;

    Ref<BattleMapProperty> BattleMap;
    std::vector<MapGridProperty*> StandingGrids, PassbyGrids, MoveTargetGrids;

    // ---- going ----
    void SetMoveForward(const Vector3& forward);
    void SetMoveTarget(const Vector3& position);
    void AimAt(const Vector3& position, const Vector3& from);          // the next segment leads there, straight
    void PrepareMoveTo(const Vector3& position, const Vector3& from);  // also reserves the position for it
    void StartFindPath();
    void StartMove(bool findPath);
    bool Move();  // called in each frame; false if it has arrived or is rooted
    void StopMove();

    // ---- shooting ----
    AssetBundleLocator ProjectileBoundleName() const;
    std::string ProjectileAssetName() const;
    const ProjectileNameProperty& ProjectileName() const { return GetUnitData().ProjectileName; }
    void VerifyProjectileName();
    void DelayLoadProjectile(bool isUnit);  // ahead of its first shot. `isUnit`: for a defender; these load faster
    const std::string& LauncherName() const { return Name(); }
    int32_t LauncherID() const { return EntityID(); }

    // ---- being hit ----
    Vector3 HitedPoint(Ptr<ProjectileProperty> projectile) const;
    void OnHited(Ref<ProjectileProperty> projectile);
    // Damage is negative. `bRatio`: the value is a fraction of its maximum health.
    void OnLifeChange(float value, EnumEffectType effectType, bool bRatio = false);
    void RefreshHpHud();
    void HideUnitHud() { UnitHud.SetActive(false); }
    void OnBattleOver();

    // ---- what a death may bring with it: its maker adds them as dead calls ----
    void CallDisappear();
    void OnPlayEntityDeadEffect();
    void ShowBroken();
    void PlayBaseDeadSound();
    void PlayBuildingDeadSound();
    void PlaySound(const std::string& soundName);
    void NotifyDefenderDead();

    // ---- arranging a map ----
    void SetDrag(const Callback<RTSActiveEntity*>& legalMoving, const Callback<RTSActiveEntity*>& illegalMoving);

    // ---- flashing, when it was hit or is aimed at ----
    void SetChangeColor();
    void StartChangeColor() { mChangeColor.StartChangeColor(); }

    // ---- what its type does by itself ----
    void OnEnterBattle();

private:
    bool TakeNextPathNode();                       // false at the end of the path
    bool AcceptPosition(const Vector3& position);  // before each change of its position; false refuses it
    Vector3 InsideMap(Vector3 place) const;        // the nearest place on the map
    bool IsSoldier() const;                        // of either side
    void OnPositionSet(bool changed, const Vector3& position);
    void OnHpChange(bool changed, float value);
    void OnDead();
    void LeaveGrids();
    ::Routine Disappear();
    void TakePassiveAbilityEffect();
    void PlayModifier(EnumRTSRenderNodeAttachment attachment, float scale);
    void OnDragStart();
    void OnDraging(CameraProperty* camera);
    void OnDragEnd();

    const Ref<UnitData> mOwnData = Make<UnitData>();
    Ref<UnitData> mBorrowedData;
    PathFindingProperty mPathFinding;
    MoveStateProperty mMoveState;
    ChangeColorProperty mChangeColor;
    double mLastMoveTime = 0;
};
