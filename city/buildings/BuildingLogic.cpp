#include "city/buildings/BuildingLogic.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "scene/core/SceneSystem.h"
#include "ui/core/UIManager.h"

using State = EnumBuildingStates;
using Thing = EnumHomeThingType;

void BuildingLogic::AttachModel(const Ref<BuildingModel>& newModel) {
    model = newModel;
    HomeThingType = model->IsSpeBuilding() ? Thing::SpeBuilding : Thing::Building;
}

void BuildingLogic::DetachModel() {
    TriggerTickJobTick();
    HomeThingType = Thing::BuildingBase;
    model = nullptr;
}

void BuildingLogic::Tick() {
    if (Ptr<BuildingSystem> buildings = Systems().Building(); buildings.WasSet() && buildings->IsInitialized())
        TriggerTickJobTick();
}

void BuildingLogic::OnDestoryRender() {
    StateMgr.Clear();
    Ptr<BuildingSystem> buildings = Systems().Building();
    if (buildings.WasSet() && buildings->InputMgr().SelectedBuilding().Raw() == this)
        buildings->InputMgr().OnUnSelect();
}

void BuildingLogic::ReloadHud(bool assetBundleUpdate) {
    Ptr<BuildingSystem> buildings = Systems().Building();
    if (assetBundleUpdate && buildings.WasSet() && buildings->InputMgr().SelectedBuilding().Raw() == this)
        buildings->InputMgr().OnUnSelect();
    if (!model.WasSet() || StateMgr.CurState() == State::OpenedBlank) return;
    if (model->Type == EnumBuildingType::AIRPORT_TERMINAL) UnlockedEffect(model->IsUnlock());
    if (HomeThingType == Thing::Building) SetBuildingLevel(model->Level);
}

void BuildingLogic::OnClick() {
    Ptr<BuildingSystem> buildings = Systems().Building();
    if (Systems().Scene()->IsInVisitLayer() || !buildings.WasSet()) return;
    buildings->InputMgr().OnPickupEvent(this);
    if (HomeThingType != Thing::Building && HomeThingType != Thing::SpeBuilding) return;
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio.WasSet())
        audio->PlayBuilding(audio->GetBuildingAudioName(static_cast<int32_t>(model->Type)));
}

void BuildingLogic::ChangeInput(EnumBuildingInputType type) {
    inputType = type;
    if (type == EnumBuildingInputType::Selected) {
        if (BuildingRenderer().WasSet()) BuildingRenderer()->PlayFlicker();
        OnSelected.Invoke(this);
    } else if (type == EnumBuildingInputType::UnSelected) {
        if (BuildingRenderer().WasSet()) BuildingRenderer()->StopFlicker();
        OnUnSelected.Invoke(this);
        inputType = EnumBuildingInputType::Idle;
    }
}

bool BuildingLogic::MayBeSelected() const {
    if (!model.WasSet() || model->IsUnlock()) return true;
    UIManager::Instance().CreateToast(Format(Lang::GetString("artsmonster_levels_open_desc5"), model->UnlockLevel()));
    return false;
}

// ---- states ----

State BuildingStateMgr::OnDecide() {
    if (!target.ReadyToRender()) return CurState();
    switch (CurState()) {
        case State::None:
        case State::OpenedBlank:
        case State::LockedBlank:
        case State::Normal:
            switch (target.HomeThingType) {
                case Thing::Building: return FromServerType();
                case Thing::BuildingBase: return FromSeat();
                case Thing::SpeBuilding: return State::Normal;
                default: return CurState();
            }
        case State::UnOpendedBlank: return target.HomeThingType == Thing::BuildingBase ? FromSeat() : CurState();
        case State::Building:
        case State::Upgrading:
            if (!target.model.WasSet()) return State::OpenedBlank;
            return target.model->QueueUUid.empty() ? State::Normal : CurState();
        case State::Packing:
        case State::UnPacking: return target.model.WasSet() ? FromServerType() : State::OpenedBlank;
        default: return CurState();
    }
}

State BuildingStateMgr::FromServerType() const {
    switch (target.model->OperationType) {
        case EnumServerOpType::NORMAL: return State::Normal;
        case EnumServerOpType::UPGRADE:
            if (target.model->UUID.empty()) return State::PreBuilding;
            return target.model->QueueUUid.empty() ? State::Normal : State::Upgrading;
        case EnumServerOpType::PACKING: return State::Packing;
        case EnumServerOpType::UNPACKING: return State::UnPacking;
        default: return State::None;
    }
}

State BuildingStateMgr::FromSeat() const {
    switch (target.PModel->State()) {
        case EnumPosState::Unopened: return State::UnOpendedBlank;
        case EnumPosState::Opened: return State::OpenedBlank;
        default: return State::LockedBlank;
    }
}

void BuildingStateMgr::OnEnterState(State state) {
    using Display = EnumBuildingDisplayState;
    switch (state) {
        case State::OpenedBlank: target.SwitchDisplayState(Display::UnlockedBlank); break;
        case State::UnOpendedBlank: target.SwitchDisplayState(Display::LockedBlank); break;
        case State::LockedBlank: target.SwitchDisplayState(Display::UnOpenedBlank); break;
        case State::PreBuilding:
        case State::Building: target.SwitchDisplayState(Display::Creating); break;
        case State::Normal:
            if (target.HomeThingType == Thing::Building) target.BuildingType = target.model->Type;
            if (target.model.WasSet()) target.SwitchDisplayState(Display::Normal);
            break;
        case State::PreUpgrading:
        case State::Upgrading: target.SwitchDisplayState(Display::Upgrading); break;
        case State::PrePacking:
        case State::Packing: target.SwitchDisplayState(Display::Packing); break;
        case State::PreUnPacking:
        case State::UnPacking:
            target.BuildingType = target.model->Type;
            target.SwitchDisplayState(Display::UnPacking);
            break;
        default: break;
    }
    target.ReloadHud(false);
}
