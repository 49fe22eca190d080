#pragma once
// What stands on a seat of a city: nothing yet, a building, or something special. Its state and what is shown follow
// from its model.

#include "city/buildings/BuildingModel.h"
#include "city/buildings/hud/HomeBuildingHudMgr.h"
#include "city/buildings/logic/BuildingHudStateChecker.h"
#include "foundation/utils/states/AbsFSM.h"
#include "scene/home/BuildingEntity.h"

class BuildUpgradeConditionGroupChecker;
class BuildingLogic;

enum class EnumHomeThingType {
    None = 0,
    Building = 1,
    BuildingBase = 2,  // an empty seat
    SpeBuilding = 3,
    // Nothing is one of these: a city draws only the three above.
    ClickableToy = 4,
    UnClickableThing = 5
};

// Of the states before and after a job, only PreBuilding occurs: BuildingStateMgr decides on no other.
enum class EnumBuildingStates {
    None = 0,
    OpenedBlank = 1,     // an empty seat
    UnOpendedBlank = 2,  // he can open it now
    LockedBlank = 3,     // he can't yet, or has to buy it
    PreBuilding = 4,
    Building = 5,
    PostBuilding = 6,
    Normal = 7,
    PreUpgrading = 8,
    Upgrading = 9,
    PostUpgrading = 10,
    PrePacking = 11,
    Packing = 12,
    PostPacking = 13,
    PreUnPacking = 14,
    UnPacking = 15,
    PostUnPacking = 16,
};

class BuildingStateMgr final : public AbsFSM<EnumBuildingStates> {
public:
    explicit BuildingStateMgr(BuildingLogic& target) : mTarget(target) {}

    EnumBuildingStates OnDecide() override;
    void OnEnterState(EnumBuildingStates state) override;
    void OnExitState(EnumBuildingStates) override {}

private:
    EnumBuildingStates FromServerType() const;
    EnumBuildingStates FromQueue(BuildingModel& model) const;
    EnumBuildingStates FromSeat() const;

    BuildingLogic& mTarget;
};

// The two Pre… types are set while a tap is checked. Nothing reacts to them.
enum class EnumBuildingInputType { Idle = 0, PreSelected = 1, Selected = 2, PreUnSelected = 3, UnSelected = 4 };

class BuildingLogic : public BuildingEntity {
public:
    BuildingLogic();

    EnumHomeThingType HomeThingType{};
    Ref<PosModel> PModel;  // its seat
    Ptr<BuildingModel> BModel() const { return mModel; }
    void AttachModel(const Ref<BuildingModel>& newModel);
    void DetachModel();
    bool IsOwn() const;  // false in a visited city, and for special buildings

    // ---- once a second it decides its state, what is shown over it, and whether it could be upgraded ----
    BuildingStateMgr StateMgr{*this};
    BuildingHudStateChecker& HudStateChecker() { return mHudStateChecker; }
    BuildUpgradeConditionGroupChecker& UpgradeConditionChecker() { return *mConditionChecker; }
    void TriggerTickJobTick();  // at once, because something it depends on has changed

    HomeBuildingHudMgr Huds{*this};
    // Removes all; the detectors show theirs again at the next tick. `assetBundleUpdate`: its 3D model is new, which
    // also ends its selection.
    void ReloadHud(bool assetBundleUpdate) override;
    void RefreshHud();  // updates its level

    // ---- selection, driven by BuildingInputMgr ----
    EnumBuildingInputType InputType() const { return mInputType; }
    void ChangeInput(EnumBuildingInputType type);
    bool CheckSelectable();  // false if it is locked, which it tells him, or if its bubble takes the tap

    int32_t BuildingLevel() const override { return mModel ? mModel->Level : 1; }
    void Tick() override;
    void OnClick() override;

protected:
    void OnCreateRender() override;
    void OnDestoryRender() override;

private:
    friend class BuildingStateMgr;

    bool IsSelected() const;
    void ShowHudsOfModel();
    void ShowMenu();
    void HideMenu();
    void MoveNameToHead();  // where it stays while the menu is open
    void MoveNameToFeet();
    void SendJumperEvent();
    void UpdateMoveSkill();

    Ref<BuildingModel> mModel;
    BuildingHudStateChecker mHudStateChecker{*this};
    const Ref<BuildUpgradeConditionGroupChecker> mConditionChecker;
    EnumBuildingInputType mInputType{};
    Disposable mJumperEvent;
};
