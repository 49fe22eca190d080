#pragma once
// What stands on a seat of a city: nothing yet, a building, or something special. It decides by its model which state it is
// in, and what is shown.

#include "city/buildings/BuildingModel.h"
#include "foundation/utils/states/AbsFSM.h"
#include "scene/home/BuildingEntity.h"

class BuildingLogic;

enum class EnumHomeThingType {
    None = 0,
    Building = 1,
    BuildingBase = 2,
    SpeBuilding = 3,
    ClickableToy = 4,
    UnClickableThing = 5
};

enum class EnumBuildingStates {
    None = 0,
    OpenedBlank = 1,
    UnOpendedBlank = 2,
    LockedBlank = 3,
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
    explicit BuildingStateMgr(BuildingLogic& target) : target(target) {}

    EnumBuildingStates OnDecide() override;
    void OnEnterState(EnumBuildingStates state) override;
    void OnExitState(EnumBuildingStates) override {}

private:
    EnumBuildingStates FromServerType() const;
    EnumBuildingStates FromSeat() const;

    BuildingLogic& target;
};

enum class EnumBuildingInputType { Idle = 0, PreSelected = 1, Selected = 2, PreUnSelected = 3, UnSelected = 4 };

class BuildingLogic : public BuildingEntity {
public:
    EnumHomeThingType HomeThingType{};
    Ref<PosModel> PModel;  // its seat
    Ptr<BuildingModel> BModel() const { return model; }
    void AttachModel(const Ref<BuildingModel>& newModel);
    void DetachModel();

    BuildingStateMgr StateMgr{*this};
    void TriggerTickJobTick() { StateMgr.Decide(); }  // what it depends on has changed

    EnumBuildingInputType InputType() const { return inputType; }
    void ChangeInput(EnumBuildingInputType type);
    bool MayBeSelected() const;  // tells the player when the building is locked

    int32_t BuildingLevel() const override { return model.WasSet() ? model->Level : 1; }
    void Tick() override;
    void OnClick() override;

protected:
    void OnCreateRender() override { StateMgr.Decide(); }
    void OnDestoryRender() override;
    void ReloadHud(bool assetBundleUpdate) override;

private:
    friend class BuildingStateMgr;

    Ref<BuildingModel> model;
    EnumBuildingInputType inputType{};
};
