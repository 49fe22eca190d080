#pragma once
// Organises battles: requests one, enters its map, and connects the units, the referee and the views.
//
//   arrangement->StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101, pos, EnumRTSGameType::RTS_CLIMBTOWER);

#include "battle/flow/BattleCommands.h"
#include "battle/flow/CurrentBattle.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"
#include "engine/time/Routine.h"
#include "scene/properties/processes/BindSetProperty.h"

class BattleMapProperty;
class BattleStarContainer;
class BattleUnitConfig;
class CalculateBattleResult;
class GroundEntity;
class GroundInputEntity;
class GroundInputEvent;
class HeroCardInfo;
class Node;
class RTSActiveEntity;
class RTSBattleLayer;
class RTSBattleOver;
class RTSBattlePreLoad;
class RTSMorale;
class RTSReferee;
class RTSSkillAction;
class UnitActivator;
class UnitData;

class BattleMapArrangement : public Counted, public ISubsetInterface {
public:
    static constexpr int32_t FIRSTTRY_ID = CurrentBattle::FIRSTTRY_ID, FIRSTTRY_POS = 5;  // its place on the map
    static constexpr const char* FIRSTTRY_HEROUUID = "hero_uuid_lvbu";

    BattleMapArrangement();

    Ptr<RTSBattleLayer> BattleLayer() const { return mBattleLayer; }

    const Ref<BattleMapProperty> BattleMap;
    const Ref<BattleMapPreparationData> PreparationData;
    const Ref<RTSReferee> Referee;
    const Ref<BattleStarContainer> BattleStar;
    const Ref<RTSBattleOver> BattleOver;
    const Ref<RTSMorale> Morale;
    const Ref<::GroundInputEvent> GroundInputEvent;
    const Ref<CalculateBattleResult> CalBattleResult;
    const Ref<::UnitActivator> UnitActivator;

    // ---- what happens. Emptied when the battle is left ----
    SafeAction<> PostEnterBattleMap;
    SafeAction<int32_t> AfterCastSkill;
    SafeAction<std::string> OnHeroGroupWiped;                                  // the hero's uuid
    SafeAction<int32_t, Vector3> OnDefenderDead;                               // its config's id, and where
    SafeAction<Ptr<Node>, Ptr<Node>, Ptr<UnitData>> OnEntityClickedWhenScout;  // the node for its panel, its collider
    SafeAction<int32_t, Vector2> OnDragSkillEvent;                             // its icon is dragged, on the screen
    SafeAction<int32_t> OnEndDragSkillEvent;
    SafePredicate<Vector3> OnEmptyClick, OnAnyClick;

    int32_t SelectedSkillId() const { return mSelectedSkillId; }
    void SetSelectedSkillId(int32_t id);  // -1: none (RTSBattleUI::NoSkill)
    void ClearSkillId();
    void ClearHeroId();    // no troop is selected any more
    void DropSelection();  // clears what he has selected to place

    // ---- the way into a battle ----
    // For a request to the server. The returned function tells whether its reply still counts: there was no later one.
    Function<bool> CountsUntilNextRequest();
    void StartClimbAttack(EnumRTSClimbAttack_Type attackType, int32_t id, int32_t pos, EnumRTSGameType gameType,
                          RTSClimbAttackCmd::FinalAction finalAction = nullptr);  // with the two handlers below
    void StartClimbAttack(EnumRTSClimbAttack_Type attackType, int32_t id, int32_t pos, EnumRTSGameType gameType,
                          RTSClimbAttackCmd::FinalAction finalAction, std::vector<RTSClimbAttackCmd::Handler> handlers);
    void StartFirstTryAttack();
    void StartFirstTryAttack_InPlug();
    // False if the server refuses the attack: then it also tells him why.
    bool HandleClimbAttackRecieveStatus(const SFSObject& reply, Ptr<RTSClimbAttackCmd> command);
    bool OnResponseClimbAttack(const SFSObject& reply, Ptr<RTSClimbAttackCmd> command);
    bool OnResponseActivityBossAttack(const SFSObject& reply, const std::string& bossId);
    void SetAttackers(const std::vector<Ref<HeroCardInfo>>& heroes);  // his heroes, each with a troop
    bool PrepareMap();  // enters the battle; if assets are missing, he is told and it returns false
    // True if the battle's assets are here. Without a name, the kind of battle decides the ground.
    bool EnsureRtsAsset(const std::string& backgroundAssetsName, bool showAlertView);
    void RemoveFirstTryHero();
    void SendResBuildings();  // where the buildings of his resource level stand now

    // ---- entering, for the layer ----
    void OnInitialize();
    Routine OnPreEnterBattleMap();
    Routine OnEnteringBattleMap();
    Routine OnPostEnterBattleMap();

    // ---- battles that play by themselves ----
    void AnimationStartBattle();
    void LoadDefendFromImmediately(const RefList<BattleUnitConfig>& unitConfigs);
    void LoadAttackFromImmediately(const RefList<BattleUnitConfig>& unitConfigs);
    void RemoveUnitForNextAnimation();
    void RemoveAllUnits();  // nobody calls it yet

    // ---- units, as they are made ----
    void ResetActiveEntity(RTSActiveEntity& entity);           // gives bosses their life, and beginners a weaker guard
    void HandleActiveEntityUnitData(RTSActiveEntity& entity);  // tells a boss's life to its bar
    void ResetAttackSoldierEntity(RTSActiveEntity& entity);    // with the life that earlier fights have left
    void CreateSpawnEntity(RTSActiveEntity& launcher, const std::string& unitId, float duration, Vector3 position);

    // ---- the map ----
    EnumRtsBackgroundName GetRtsBackgroundName(EnumRTSGameType gameType) const;
    void CreateGameBackground(EnumRtsBackgroundName background);
    Ptr<GroundEntity> SetGameLevelBackground(EnumRtsBackgroundName background);
    void TryReloadLoadGameLevelBackground(EnumRtsBackgroundName background);  // nobody calls it yet
    bool GetCameraOffset(Vector2& offset) const;  // the camera starts further away on large maps
    void SetSceneFrameVisible(bool visible);
    void HandleGroundInputEntityOcclusion(const RefList<GroundInputEntity>& markers);  // joins their frames
    bool IsLocalRtsUnit() const;  // the campaign's first levels, whose units ship with the client
    bool IsLocalRtsBackground() const;
    static void SilentDownloadRtsAsset();
    static void SilentDownloadRtsAsset_EndGuide() { SilentDownloadRtsAsset(); }
    static void SilentDownloadRtsAsset_NotNewer();  // not for a beginner

    // ---- the editor's units ----
    void CreateEditorUnit(const std::string& configId, Ref<BattleUnitConfig> defaultConfig = nullptr);
    void RemoveCfgUnit(int32_t entityId, int32_t id);
    void RemoveAllEditorUnit();

    // ---- configs ----
    void InitConfig();  // unless they are loaded
    void ReloadConfigFromAssets();

    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnExiting() override;
    void ClearOnLeave() override;

private:
    void SendRequest(const Ref<SFSCommand>& request);
    bool IsFight() const;
    bool IsEdited() const;
    void SendStartFight();
    void OnStartFightRefused(const std::string& code);
    void ShowRefusal();
    void EndWithoutResult();
    void ShowFrame();
    void PlaceUnits();
    void StartFight();
    void JoinMarkers();
    void LeaveIfEmpty();
    void SetBossValues(UnitData& unit) const;
    bool LendFirstTryHero();
    Ptr<GroundInputEntity> FindOrthoEntity(const RefList<GroundInputEntity>& markers) const;
    Ptr<GroundEntity> CurrentGround() const;
    float GroundAltitude() const;

    RTSBattleLayer* mBattleLayer = nullptr;
    int32_t mSelectedSkillId = -1;
    bool mIsEntered = false;
    std::string mRefusal;        // the server's reason for refusing the fight
    int32_t mLatestRequest = 0;  // its number; replies to those before it no longer count
    const Ref<RTSBattlePreLoad> mPreLoad;
    const Ref<RTSSkillAction> mSkillAction;
};
